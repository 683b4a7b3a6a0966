using Binding.Base;

namespace Binding;

/// <summary>Choices, one of which may be selected.</summary>
public class DropdownListProperty<T> : Property<IEnumerable<T>>, IDropdownProperty<T> where T : BaseDropdownElementData
{
    const int None = -1;

    readonly List<T> _elementsData = [];
    Action<BaseDropdownElementData?>? _onSelectionChanged;
    int _selectedElement = None;

    public DropdownListProperty() : base(null!) => StoredValue = _elementsData;

    public event Action? OnElementsChanged;

    /// <summary>Tells the new choice, or nothing when none is selected.</summary>
    public event Action<T?>? OnSelectionChanged;

    public event Action<int>? OnSelectionIndexChanged;

    event Action<BaseDropdownElementData?>? IDropdownProperty<T>.OnSelectionChanged
    {
        add => _onSelectionChanged += value;
        remove => _onSelectionChanged -= value;
    }

    public int Selected
    {
        get => _selectedElement;
        set
        {
            if (value == _selectedElement)
                return;
            _selectedElement = value;
            SelectElement();
        }
    }

    public int Count => _elementsData.Count;

    public T this[int index] => _elementsData[index];

    public override IEnumerable<T> GetValue() => _elementsData;

    /// <summary>Replaces the choices.</summary>
    /// <param name="selection">An index outside of the choices selects none.</param>
    public void Set(IEnumerable<T> elements, int selection)
    {
        T[] value = [.. elements];
        _elementsData.Clear();
        _elementsData.AddRange(value);
        _selectedElement = selection;
        OnElementsChanged?.Invoke();
        SelectElement();
    }

    public void Clear() => Set([], None);

    void SelectElement()
    {
        for (int i = 0; i < _elementsData.Count; i++)
            _elementsData[i].IsSelected.Value = i == _selectedElement;
        var selected = _selectedElement >= 0 && _selectedElement < _elementsData.Count ? _elementsData[_selectedElement] : null;
        OnSelectionChanged?.Invoke(selected);
        _onSelectionChanged?.Invoke(selected);
        OnSelectionIndexChanged?.Invoke(_selectedElement);
    }
}
