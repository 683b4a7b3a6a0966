using Varnholt.Tools;

namespace Binding;

/// <summary>What a view needs of a list that has rows but no elements.</summary>
public interface IVirtualListProperty<out T> : IProperty, ICountOfListProperty where T : VirtualListElementData
{
    /// <summary>Asks views to scroll: an index, seconds and a curve. Negative seconds leave the time to the view.</summary>
    event Action<int, float, EaseType>? OnScrollToElement;

    event Action<VirtualListElementData?>? OnClick;

    /// <summary>Tells that every row that is shown has to be filled again.</summary>
    event Action? OnInvalidate;

    /// <summary>Finds the data that shows a row at the moment, or none. Set by the view.</summary>
    event Func<int, VirtualListElementData?>? OnTryGetElementData;

    /// <summary>Makes data for a view, which shows many rows with it.</summary>
    T AllocateNew();

    void RequestElementDataBind(int index, VirtualListElementData data);

    T? GetElementData(int index);
}
