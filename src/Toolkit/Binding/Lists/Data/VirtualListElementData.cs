using System.Reactive.Disposables;

namespace Binding;

/// <summary>The data of a view of a virtual list. It is filled again for every row that the view comes to show.</summary>
public class VirtualListElementData : BaseBindingTarget
{
    /// <summary>The <see cref="Index"/> of data that shows no row yet, and so is filled in as soon as it gets one.</summary>
    internal const int Unbound = -1;

    public event Action<VirtualListElementData>? OnClick;

    public int Index { get; set; }

    /// <summary>Subscriptions of the present row, which end with it.</summary>
    public CompositeDisposable UnbindDisposables { get; } = [];

    public void Unbind()
    {
        if (UnbindDisposables.Count > 0)
            UnbindDisposables.Clear();
    }

    public void ClickFromUI() => OnClick?.Invoke(this);
}
