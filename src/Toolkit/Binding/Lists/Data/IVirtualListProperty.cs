using Varnholt.Tools;

namespace Binding;

/// <summary>What a view needs of a list that has rows but no elements.</summary>
public interface IVirtualListProperty<out T> : IProperty, ICountOfListProperty where T : VirtualListElementData
{
    /// <summary>An index, seconds and a curve. Negative seconds leave the time to the view.</summary>
    event Action<int, float, EaseType>? OnScrollToElement;

    event Action<VirtualListElementData?>? OnClick;

    /// <summary>Every row that is shown has to be filled again.</summary>
    event Action? OnInvalidate;

    /// <summary>Set by the view: the data that shows a row at the moment, or none.</summary>
    event Func<int, VirtualListElementData?>? OnTryGetElementData;

    /// <summary>Data for one view, which shows many rows with it.</summary>
    T AllocateNew();

    void RequestElementDataBind(int index, VirtualListElementData data);

    T? GetElementData(int index);
}
