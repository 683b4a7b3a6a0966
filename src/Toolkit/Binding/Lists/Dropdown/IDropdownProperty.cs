namespace Binding;

/// <summary>What a drop-down control needs of its choices, whatever they stand for.</summary>
public interface IDropdownProperty<out T> : IProperty where T : BaseDropdownElementData
{
    event Action? OnElementsChanged;

    event Action<BaseDropdownElementData?>? OnSelectionChanged;

    event Action<int>? OnSelectionIndexChanged;

    int Selected { get; set; }

    int Count { get; }

    IEnumerable<T> Value { get; }

    T this[int index] { get; }
}
