using System.Reactive.Disposables;
using System.Threading;
using Binding;

namespace SVCore;

/// <summary>A part of a window that begins and ends together with the window, and has bindings of its own.</summary>
public abstract class BaseWidget : BaseBindingBehaviourTarget
{
    readonly LifetimeToken _onDeactivate = new(), _onDestroy = new();

    /// <summary>Cleared whenever the window closes.</summary>
    protected readonly CompositeDisposable OnDeactivateDisposables = [];

    protected readonly CompositeDisposable OnDestroyDisposables = [];

    public CancellationToken GetOnDeactivateCancellationToken() => _onDeactivate.Token;

    public CancellationToken GetOnDestroyCancellationToken() => _onDestroy.Token;

    protected override void OnWake() => GetInParents<BaseUIContext>(includeInactive: true)?.RegisterWidget(this);

    /// <summary>Called when the window opens.</summary>
    protected internal virtual void OnActivate() { }

    protected internal virtual void OnDeactivate()
    {
        OnDeactivateDisposables.Release();
        _onDeactivate.Renew();
    }

    protected override void OnDestroy()
    {
        OnDeactivateDisposables.End();
        _onDeactivate.End();
        OnDestroyDisposables.End();
        _onDestroy.End();
    }
}
