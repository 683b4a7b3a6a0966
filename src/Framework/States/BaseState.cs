using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

public enum StateType
{
    /// <summary>A state over any other one, such as a dialog. The windows of the state before it stay loaded.</summary>
    Common = 0,
    Menu = 1,
    Level = 2,
    Cutscene = 3,
    RestaurantsPreview = 4,
}

/// <summary>
/// What the player is doing: loading, choosing in a menu, playing a level. The game is always in exactly one state, and only the object of
/// that state is switched on. Windows come and go with the state that asks for them.
/// </summary>
public abstract class BaseState : NavigatingBehaviour
{
    [Authored] StateType _stateType;
    readonly LifetimeToken _onDeactivate = new();

    /// <summary>Cleared whenever the state is left.</summary>
    protected readonly CompositeDisposable OnDeactivateDisposables = [];

    protected readonly CompositeDisposable OnDestroyDisposables = [];

    public StateType StateType => _stateType;

    public bool IsCurrent => CoreHub.States.Current == this;

    /// <summary>A token for tasks, which is cancelled when the state is left.</summary>
    public CancellationToken GetOnDeactivateCancellationToken() => _onDeactivate.Token;

    /// <summary>Called when the state has become the current one, and its object has been switched on.</summary>
    protected virtual void OnActivate() { }

    protected virtual void OnDeactivate() { }

    protected override void OnDestroy()
    {
        OnDeactivateDisposables.End();
        _onDeactivate.End();
        OnDestroyDisposables.End();
    }

    /// <summary>Preloads the windows that the state needs. All others are hidden when it begins.</summary>
    protected virtual void OnPreload() { }

    // A fault of a state is only logged. Otherwise the change to or from it would never end.

    internal void InternalPreload() => ((Action)Prepare).TryCatchCall();

    /// <summary>Fills the fields anew each time, for a restart of the game may have replaced what was in them.</summary>
    void Prepare()
    {
        Needs.Fill(this);
        OnPreload();
    }

    internal void InternalActivate()
    {
        SceneObject.SetActive(true);
        ((Action)OnActivate).TryCatchCall();
    }

    internal void InternalDeactivate()
    {
        ((Action)OnDeactivate).TryCatchCall();
        OnDeactivateDisposables.Release();
        _onDeactivate.Renew();
        SceneObject.SetActive(false);
    }

    protected static void Activate(BaseContext context, ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) =>
        CoreHub.ContextManager.Activate(context, flags, callback, onStateChanged);

    protected static void Deactivate(BaseContext context, ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null) =>
        CoreHub.ContextManager.Deactivate(context, flags, callback, onStateChanged);

    /// <summary>Keeps the context through the switch to this state, and has it loaded before it is shown.</summary>
    protected static T Preload<T>(ContextFlags flags = ContextFlags.None) where T : BaseContext => CoreHub.ContextManager.Preload<T>(flags);

    /// <summary>Lets the context be hidden and unloaded again like any other.</summary>
    protected static void RemoveFlags<T>() where T : BaseContext => CoreHub.ContextManager.RemoveFlags<T>();
}
