using Varnholt.Tools;

namespace Binding;

/// <summary>What a view needs of a list, whatever its elements are.</summary>
public interface IListProperty<out T> : IProperty where T : BaseListElementData
{
    event Action<BaseListElementData>? OnElementAdded;

    event Action<int, BaseListElementData>? OnElementInserted;

    event Action<int>? OnElementRemoved;

    /// <summary>Asks views to scroll: an index, seconds and a curve. Negative seconds leave the time to the view.</summary>
    event Action<int, float, EaseType>? OnScrollToElement;

    event Action<int, BaseListElementData>? OnElementChanged;

    /// <summary>Tells the old index of an element and the new one.</summary>
    event Action<int, int>? OnElementMoved;

    /// <summary>Tells true before and false after the single changes that bring the list to a new value.</summary>
    event Action<bool>? OnChangeValueProcess;

    event Action? OnFullReorder;

    event Action? OnClear;

    event Action<BaseListElementData?>? OnClick;

    /// <summary>Tells the follower every change from now on, until the result is disposed.</summary>
    IDisposable Follow(ListFollower follower);

    int Count { get; }

    /// <summary>
    /// A number that grows by 1 with each change. Whoever hears of a change may make another one, and then those who come after hear of
    /// the second first: only a view that is one change behind can follow what it is told.
    /// </summary>
    int Version { get; }

    IEnumerable<T> Value { get; }

    T this[int index] { get; }

    void Move(BaseListElementData data, int position);

    /// <summary>Appends an element without telling anybody.</summary>
    T AllocateNew();
}
