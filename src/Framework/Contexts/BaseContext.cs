using System.Collections;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Anything that the <see cref="ContextManager"/> loads, shows and hides by its class: a window, a view in the world, or data that a part
/// of the game shares. A context is shown in two steps: first it becomes active, then it comes into view.
/// </summary>
/// <remarks>
/// A hook or a listener that fails is logged, and the step goes on: no window stays on the screen because it cannot close.
/// </remarks>
public abstract class BaseContext : NavigatingBehaviour
{
    readonly List<HotkeyManager.HotKeyAction> _hotkeys = [];
    readonly LifetimeToken _onBeforeDeactivate = new(), _onDeactivate = new(), _onDestroy = new();
    ContextFlags _flags;
    bool _isHotkeyBlocker, _isRaycastBlocker, _isWaitingForReinitialization;
    Routine? _nextFrameActivateCoroutine;

    /// <summary>Cleared when the context begins to go.</summary>
    protected readonly CompositeDisposable OnBeforeDeactivateDisposables = [];

    /// <summary>Cleared when the context is gone from view.</summary>
    protected readonly CompositeDisposable OnDeactivateDisposables = [];

    protected readonly CompositeDisposable OnDestroyDisposables = [];

    /// <summary>The context with which this one comes and goes, and whose flags it has.</summary>
    public BaseContext? Parent { get; private set; }

    /// <summary>The flags of the parent if there is one, else the context's own. Setting always changes the own ones.</summary>
    public ContextFlags Flags { get => Parent.IsAlive() ? Parent._flags : _flags; set => _flags = value; }

    /// <summary>The last step that was completed.</summary>
    public ContextActionType CurrentActionType { get; private set; }

    /// <summary>The step that has begun and is not completed yet.</summary>
    public ContextActionType ProcessedActionType { get; private set; }

    public bool IsActivated { get; private set; }

    /// <summary>True when the context was loaded to be shown once, and is destroyed when it is hidden.</summary>
    public bool IsManaged { get; private set; }

    public bool IsHotkeyBlocker => _isHotkeyBlocker;

    public bool IsRaycastBlocker => _isRaycastBlocker;

    public bool IsVisible => SceneObject.ActiveSelf
        && (CurrentActionType == ContextActionType.Activate || ProcessedActionType == ContextActionType.Activate);

    /// <param name="considerFlagToActivation">Also true when the context is about to be shown.</param>
    public bool IsActive(bool considerFlagToActivation = false) => SceneObject.ActiveSelf
        || (considerFlagToActivation && CoreHub.ContextManager.ContainsActionFlag(GetType(), ContextActionType.Activate));

    /// <summary>Cancelled when the context begins to go.</summary>
    public CancellationToken GetOnBeforeDeactivateCancellationToken() => _onBeforeDeactivate.Token;

    public CancellationToken GetOnDeactivateCancellationToken() => _onDeactivate.Token;

    public CancellationToken GetOnDestroyCancellationToken() => _onDestroy.Token;

    public void SetManaged(bool managed) => IsManaged = managed;

    public void SetParent(BaseContext? parent)
    {
        for (var above = parent; above != null; above = above.Parent)
        {
            if (above != this)
                continue;
            Prod.LogError($"{GetType().Name} cannot come and go with {parent!.GetType().Name}, which comes and goes with it.", this);
            return;
        }
        Parent = parent;
    }

    public void SetOwnFlags(ContextFlags flags) => _flags = flags;

    internal void Preload(ContextFlags flags)
    {
        _flags = flags;
        ((Action)OnPreload).TryCatchCall();
    }

    internal void DeinitializeBeforeGameRestart()
    {
        _isWaitingForReinitialization = true;
        ((Action)OnBeforeGameRestart).TryCatchCall();
    }

    internal void ReinitializeAfterGameRestart()
    {
        if (!_isWaitingForReinitialization)
            return;
        _isWaitingForReinitialization = false;
        ((Action)OnAfterGameRestart).TryCatchCall();
    }

    protected override void OnWake()
    {
        _nextFrameActivateCoroutine = null;
        IsActivated = false;
        IsManaged = false;
        CurrentActionType = ContextActionType.Deactivate;
        ProcessedActionType = ContextActionType.None;
        HotkeyManager.CollectHotkeys(this, _hotkeys, out _isHotkeyBlocker, out _isRaycastBlocker);
    }

    /// <summary>
    /// Shows the context at once. Windows are shown through the <see cref="ContextManager"/>, which waits for the others. Shared data
    /// begins anew with <see cref="Deactivate"/> and this.
    /// </summary>
    public virtual void Activate(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null)
    {
        if (CurrentActionType == ContextActionType.Activate)
        {
            onStateChanged.TryCatchCall(ContextActionState.None);
            callback.TryCatchCall();
            return;
        }
        ProcessedActionType = ContextActionType.Activate;
        onStateChanged.TryCatchCall(ContextActionState.Started);
        InternalActivate(flags, () => InternalPlayShow(flags, callback, onStateChanged), onStateChanged);
    }

    public virtual void Deactivate(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null)
    {
        if (CurrentActionType == ContextActionType.Deactivate)
        {
            onStateChanged.TryCatchCall(ContextActionState.None);
            callback.TryCatchCall();
            return;
        }
        OnBeforeDeactivateDisposables.Release();
        _onBeforeDeactivate.Renew();
        ProcessedActionType = ContextActionType.Deactivate;
        onStateChanged.TryCatchCall(ContextActionState.Started);
        InternalPlayHide(flags, () => InternalDeactivate(flags, callback, onStateChanged), onStateChanged);
    }

    protected virtual void InternalActivate(ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        CurrentActionType = ContextActionType.Activate;
        ProcessedActionType = ContextActionType.None;
        if (Switches(flags))
            SceneObject.SetActive(true);
        if (!IsActivated && (flags & ContextActionFlags.Silent) == 0)
        {
            IsActivated = true;
            ((Action)OnActivate).TryCatchCall();
            StopNextFrameCall();
            if (SceneObject.IsActive)
                _nextFrameActivateCoroutine = Run(CallNextFrameActivate());
        }
        onStateChanged.TryCatchCall(ContextActionState.Processed);
        callback.TryCatchCall();
    }

    protected virtual void InternalDeactivate(ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        CurrentActionType = ContextActionType.Deactivate;
        ProcessedActionType = ContextActionType.None;
        StopNextFrameCall();
        if (IsActivated && (flags & ContextActionFlags.Silent) == 0)
        {
            IsActivated = false;
            ((Action)OnDeactivate).TryCatchCall();
        }
        if (Switches(flags))
            SceneObject.SetActive(false);
        onStateChanged.TryCatchCall(ContextActionState.Processed);
        onStateChanged.TryCatchCall(ContextActionState.Finished);
        callback.TryCatchCall();
        // A listener may have asked for the context again.
        var isWanted = CurrentActionType == ContextActionType.Activate
            || CoreHub.ContextManager.ContainsActionFlag(GetType(), ContextActionType.Activate);
        if (!IsManaged || isWanted || (Flags & ContextFlags.KeepAlive) != 0)
            return;
        SceneObject.Destroy();
        CoreHub.ContextManager.RemoveContextFromLoaded(this);
    }

    /// <summary>Brings the context into view. This base does it at once, without an animation.</summary>
    protected virtual void InternalPlayShow(ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        onStateChanged.TryCatchCall(ContextActionState.Finished);
        callback.TryCatchCall();
    }

    /// <summary>Takes the context out of view. This base does it at once, without an animation.</summary>
    protected virtual void InternalPlayHide(ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        if (Switches(flags))
            SceneObject.SetActive(false);
        callback.TryCatchCall();
    }

    /// <summary>Called in the frame after the one in which the context became active.</summary>
    protected virtual void OnNextFrameActivate() { }

    protected virtual void OnActivate() => ApplyHotkeys();

    protected virtual void OnPreload() { }

    protected virtual void OnDeactivate()
    {
        OnBeforeDeactivateDisposables.Release();
        OnDeactivateDisposables.Release();
        _onDeactivate.Renew();
        HotkeyManager.UnregisterHotkeys(this);
    }

    protected virtual void OnBeforeGameRestart() { }

    protected virtual void OnAfterGameRestart() { }

    protected override void OnDestroy()
    {
        OnBeforeDeactivateDisposables.End();
        _onBeforeDeactivate.End();
        OnDeactivateDisposables.End();
        _onDeactivate.End();
        OnDestroyDisposables.End();
        _onDestroy.End();
        HotkeyManager.UnregisterHotkeys(this);
        if (CoreHub.Core.IsAlive())
            RemoveFromLoaded(this);
    }

    protected internal virtual bool IsHotkeysEnabled => SceneObject.IsActive;

    /// <summary>Makes the context's hotkeys the newest ones, which are called first.</summary>
    protected void ApplyHotkeys() => HotkeyManager.RegisterHotkeys(this, _hotkeys);

    protected static bool Switches(ContextActionFlags flags) => (flags & ContextActionFlags.DontSwitchSceneObject) == 0;

    IEnumerator CallNextFrameActivate() => TimeController.CallNextFrame(() =>
    {
        _nextFrameActivateCoroutine = null;
        OnNextFrameActivate();
    });

    void StopNextFrameCall()
    {
        _nextFrameActivateCoroutine?.Stop();
        _nextFrameActivateCoroutine = null;
    }

    /// <summary>Loads another context that comes and goes with this one.</summary>
    protected T ParentThis<T>() where T : BaseContext
    {
        var child = CoreHub.ContextManager.Preload<T>();
        child?.SetParent(this);
        return child!;
    }

    protected static void RemoveFromLoaded(BaseContext context) => CoreHub.ContextManager.RemoveContextFromLoaded(context);

    protected static bool IsStatesBusy => CoreHub.States.IsBusy;

    protected static bool CanGoBack => CoreHub.States.CanGoBack;

    protected static BaseState? GetCurrentState() => CoreHub.States.Current;

    protected static void GoBack(Action? callback = null)
    {
        if (CanGoBack)
            CoreHub.States.GoBack(callback);
    }

    protected static void RemoveAllStatesFromStackExcept(params ReadOnlySpan<Type> types) =>
        CoreHub.States.RemoveAllStatesFromStackExcept(types);

    /// <summary>Leaves a state, or makes sure that the player does not come back to it.</summary>
    protected static void CloseOrRemoveStateFromStack<T>() where T : BaseState
    {
        if (CoreHub.States.Current is T)
            CoreHub.States.GoBack();
        else
            CoreHub.States.RemoveStateFromStack<T>();
    }

    /// <summary>The next change of state waits for this routine.</summary>
    protected static void AddDelayer(Func<IEnumerator?> delayer) => CoreHub.States.Delayers.Add(delayer);

    protected static void RemoveDelayer(Func<IEnumerator?> delayer) => CoreHub.States.Delayers.Remove(delayer);
}

/// <summary>A context without a view: data and services that live as long as somebody keeps them loaded.</summary>
public abstract class BaseDataContext : BaseContext;
