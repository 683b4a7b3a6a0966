using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace Binding;

/// <summary>
/// A list of any length that holds no elements: the view asks for the few rows that it shows, and the view model fills
/// them in. Set <see cref="Count"/>; call <see cref="Invalidate"/> when rows have changed.
/// </summary>
/// <param name="listElementDataBinder">Fills the data for a row. Subscriptions belong into its UnbindDisposables.</param>
public class VirtualListProperty<T>(Action<int, T?>? listElementDataBinder) : IVirtualListProperty<T>
    where T : VirtualListElementData, new()
{
    readonly Action<int, T?>? _listElementDataBinder = listElementDataBinder;
    Action<int, float, EaseType>? _onScrollToElement;
    Action<VirtualListElementData?>? _onClick;
    Action? _onInvalidate;
    Func<int, VirtualListElementData?>? _onTryGetElementData;
    int _count;

    public event Action<T?>? OnClick;

    public event Action? OnCountChanged;

    /// <summary>Never raised: the list has no value that could change.</summary>
    public event Action<bool>? OnValueChanged { add { } remove { } }

    event Action<int, float, EaseType>? IVirtualListProperty<T>.OnScrollToElement
    {
        add => _onScrollToElement += value;
        remove => _onScrollToElement -= value;
    }

    event Action<VirtualListElementData?>? IVirtualListProperty<T>.OnClick
    {
        add => _onClick += value;
        remove => _onClick -= value;
    }

    event Action? IVirtualListProperty<T>.OnInvalidate
    {
        add => _onInvalidate += value;
        remove => _onInvalidate -= value;
    }

    event Func<int, VirtualListElementData?>? IVirtualListProperty<T>.OnTryGetElementData
    {
        add => _onTryGetElementData += value;
        remove => _onTryGetElementData -= value;
    }

    /// <summary>The number of rows. Every write makes the views look again.</summary>
    public int Count
    {
        get => _count;
        set
        {
            _count = value;
            OnCountChanged?.Invoke();
        }
    }

    public string? InstanceName { get; set; }

    public string FormatString { get; set; } = "";

    public void Invalidate() => _onInvalidate?.Invoke();

    /// <summary>Asks views to scroll to a row.</summary>
    /// <param name="time">Seconds; negative ones leave it to the view, 0 jumps.</param>
    public void ScrollTo(int index, float time = -1, EaseType ease = EaseType.Unknown) =>
        _onScrollToElement.TryCatchCall(index, time, ease);

    /// <summary>Finds the data of a row. Only rows that are shown have some.</summary>
    public bool TryGetElementData(int index, out T? data)
    {
        data = _onTryGetElementData?.Invoke(index) as T;
        return data != null;
    }

    public T? GetElementData(int index) => TryGetElementData(index, out var data) ? data : null;

    T IVirtualListProperty<T>.AllocateNew()
    {
        var data = new T();
        data.OnClick += ClickHandler;
        return data;
    }

    void IVirtualListProperty<T>.RequestElementDataBind(int index, VirtualListElementData data)
    {
        data.Unbind();
        _listElementDataBinder?.Invoke(index, data as T);
    }

    void ClickHandler(VirtualListElementData data)
    {
        OnClick.TryCatchCall(data as T);
        _onClick.TryCatchCall(data as T);
    }

    public IDisposable SubscribeOnValueChanged(Action<bool> handler) =>
        throw new NotSupportedException("VirtualListProperty is readonly!");

    public string GetFormattedString(string text) =>
        string.IsNullOrEmpty(FormatString) ? text : string.Format(FormatString, text);

    public override string ToString() => "{VirtualListProperty}";

    public object? ToObject() => _count != 0 ? this : null;

    public bool IsEmpty() => _count == 0;
}
