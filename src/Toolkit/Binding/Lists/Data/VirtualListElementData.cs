using System.Reactive.Disposables;

namespace Binding;

/// <summary>What one view of a virtual list shows. It is filled again for every row that the view comes to show.</summary>
public class VirtualListElementData : BaseBindingTarget
{
    /// <summary>The row that is to be filled in again, whichever it is.</summary>
    internal const int Unbound = -1;

    public event Action<VirtualListElementData>? OnClick;

    public int Index { get; set; }

    /// <summary>What was subscribed to for the present row.</summary>
    public CompositeDisposable UnbindDisposables { get; } = [];

    public void Unbind()
    {
        if (UnbindDisposables.Count > 0)
            UnbindDisposables.Clear();
    }

    public void ClickFromUI() => OnClick?.Invoke(this);
}
