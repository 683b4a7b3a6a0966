using System.Collections;
using System.Reflection;
using Binding;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// A window. It comes and goes with an animation, may put a shadow over everything behind it, and has the properties for the bindings
/// inside it. While it moves it takes no clicks, unless its template says otherwise.
/// </summary>
/// <remarks>
/// The animator beside the window needs a trigger and a state "Show" on its first layer, and the same for "Hide". Without them the window
/// is there or gone at once.
/// </remarks>
public abstract class BaseUIContext : BaseContext, IBindingTarget, ISortableSceneObject, IAnimatedContext, IFlaggedContext, IRaycastFilter
{
    public static readonly int ShowHash = Animator.Hash("Show");
    public static readonly int HideHash = Animator.Hash("Hide");

    const double LongestPictureWait = 3;   // seconds

    /// <summary>How many times longer than usual the animations take.</summary>
    public float AnimatorScale = 1;

    [Authored] ContextActionFlags _activationFlags, _deactivationFlags;
    [Authored] bool _allowsInputOnShow, _allowsInputOnHide;
    [Authored] int _sortingOrder;
    [Authored] bool _underlayShadow, _mustBeRead;
    readonly List<BaseWidget> _widgets = [];
    Listeners<Action> _forceUpdates;
    Action<bool>? _internalCallback;   // goes on after the present animation; true tells that the animation was cut short
    Routine? _showAnimationCoroutine, _hideAnimationCoroutine;
    double _staysOpenUntil;   // before that, a tap beside the window does not close it

    public event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    public Animator? Animator { get; protected set; }

    /// <summary>True while the window takes clicks; otherwise it still covers what lies behind it.</summary>
    public bool InputEnabled { get; protected set; } = true;

    public bool ShowAnimationInProgress { get; protected set; }

    public bool HideAnimationInProgress { get; protected set; }

    /// <summary>True while the window is open, but waits unseen for its pictures.</summary>
    public bool IsStillUnseen => ShowAnimationInProgress && Animator is { Enabled: false };

    public virtual bool AnimationsInProgress => ShowAnimationInProgress || HideAnimationInProgress;

    WindowBindings Bindings => field ??= new(this);

    bool IAnimatedContext.ShowInProgress => ShowAnimationInProgress;

    bool IAnimatedContext.HideInProgress => HideAnimationInProgress;

    ContextActionFlags IFlaggedContext.OwnActivationFlags => _activationFlags;

    ContextActionFlags IFlaggedContext.OwnDeactivationFlags => _deactivationFlags;

    public int SortedPosition => Transform.SiblingIndex;

    /// <summary>Above 0 the window is in front of the others, below 0 behind them.</summary>
    public int SortingOrder => _sortingOrder;

    public virtual bool UnderlayShadow => _underlayShadow;

    public void SetSortingOrder(int order) => _sortingOrder = order;

    public void BringToFront()
    {
        Transform.MoveToFront();
        if (IsActivated)
            ApplyHotkeys();
    }

    public void SendToBack() => Transform.MoveToBack();

    /// <summary>Lets a part of the window begin and end with it from now on.</summary>
    public void RegisterWidget(BaseWidget widget) => _widgets.Add(widget);

    /// <summary>
    /// Whether a key counts now. Escape counts as soon as the cross does; only where something ends with the window, it waits as long as a
    /// tap beside it.
    /// </summary>
    internal bool Hears(InputActionType key) =>
        InputEnabled && !(_mustBeRead && key == InputActionType.NavBack && Time.UnscaledNow < _staysOpenUntil);

    /// <summary>Tells the window that the shadow behind it was clicked, unless that may have been meant for what lies there.</summary>
    public void ShadowClicked()
    {
        if (Time.UnscaledNow >= _staysOpenUntil)
            OnShadowClicked();
    }

    /// <summary>Lets all bindings fetch their properties again, because these are other objects now.</summary>
    public void ForceUpdateProperties() => _forceUpdates.Invoke();

    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) => InputEnabled;

    bool IRaycastFilter.SwallowsRefused => true;

    protected virtual void OnShadowClicked() { }

    protected virtual void OnPlayShow() { }

    protected virtual void OnPlayHide() { }

    protected virtual void PlayShowAnimation(Action? callback) => PlayCustomShowAnimation(ShowHash, callback);

    protected virtual void PlayHideAnimation(Action? callback) => PlayCustomHideAnimation(HideHash, callback);

    protected override void OnWake()
    {
        base.OnWake();
        Animator = Get<Animator>();
        if (Animator != null)
        {
            Animator.Speed = UsualSpeed;
            Animator.IsUnscaled = true;   // windows also move while the game is paused, else a change of state would wait for ever
        }
        ShowAnimationInProgress = false;
        HideAnimationInProgress = false;
        InputEnabled = true;
        _internalCallback = null;
        _showAnimationCoroutine = null;
        _hideAnimationCoroutine = null;
    }

    /// <summary>Completes the present animation when somebody else switches the window off.</summary>
    protected override void OnDisable()
    {
        if (!AnimationsInProgress)
            return;
        StopAnimationCoroutines();
        InvokeInternalCallback(forced: true);
    }

    public override void Activate(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null)
    {
        // A window that is called back while it closes must not be unloaded when it has closed.
        var isManaged = IsManaged;
        SetManaged(false);
        ProcessForceActionIfNeeded(flags);
        SetManaged(isManaged);
        base.Activate(flags, callback, onStateChanged);
    }

    public override void Deactivate(ContextActionFlags flags = ContextActionFlags.None, Action? callback = null,
        Action<ContextActionState>? onStateChanged = null)
    {
        ProcessForceActionIfNeeded(flags);
        base.Deactivate(flags, callback, onStateChanged);
    }

    protected override void OnActivate()
    {
        ApplyHotkeys();
        _widgets.RemoveAll(static w => w.IsDestroyed);
        // No foreach: a widget that begins may make others, and those begin too.
        for (var i = 0; i < _widgets.Count; i++)
            ((Action)_widgets[i].OnActivate).TryCatchCall();
    }

    protected override void OnDeactivate()
    {
        for (var i = 0; i < _widgets.Count; i++)
            if (_widgets[i].IsAlive())
                ((Action)_widgets[i].OnDeactivate).TryCatchCall();
        base.OnDeactivate();
    }

    protected override void InternalPlayShow(ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        _internalCallback = forced =>
        {
            if (!forced)
                onStateChanged.TryCatchCall(ContextActionState.Finished);
            callback.TryCatchCall();
        };
        ((Action)OnPlayShow).TryCatchCall();
        if ((_activationFlags & ContextActionFlags.ShowHideSound) != 0)
        {
            CoreHub.SoundController.PlayUISound(UISoundType.WindowOpen);
            CoreHub.Events.OnWindowOpened.Invoke();
        }
        if (IsAnimated(flags))
        {
            Play(PlayShowAnimation);
            return;
        }
        PlayInstantAnimation(ShowHash);
        InvokeInternalCallback(forced: false);
    }

    protected override void InternalPlayHide(ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        _internalCallback = _ =>
        {
            if (Switches(flags))
                SceneObject.SetActive(false);
            callback.TryCatchCall();
        };
        ((Action)OnPlayHide).TryCatchCall();
        if ((_deactivationFlags & ContextActionFlags.ShowHideSound) != 0)
        {
            CoreHub.SoundController.PlayUISound(UISoundType.WindowClose);
            CoreHub.Events.OnWindowClosed.Invoke();
        }
        if (IsAnimated(flags))
        {
            Play(PlayHideAnimation);
            return;
        }
        PlayInstantAnimation(HideHash);
        InvokeInternalCallback(forced: false);
    }

    /// <summary>
    /// True when the window comes or goes with an animation. One that somebody else has switched off cannot move, and one that nobody has
    /// seen yet must not flash up to go.
    /// </summary>
    bool IsAnimated(ContextActionFlags flags) =>
        (flags & ContextActionFlags.NoAnimation) == 0 && SceneObject.IsActive && !IsStillUnseen;

    /// <summary>Plays an animation and then completes the present step. An animation that fails completes it at once.</summary>
    void Play(Action<Action?> animation)
    {
        try
        {
            animation(() => InvokeInternalCallback(forced: false));
        }
        catch (Exception error)
        {
            CoreHub.Log(error);
            InvokeInternalCallback(forced: false);
        }
    }

    /// <summary>Completes the present animation at once when the flags demand it.</summary>
    protected void ProcessForceActionIfNeeded(ContextActionFlags flags)
    {
        if (ProcessedActionType == ContextActionType.None || (flags & ContextActionFlags.Force) == 0)
            return;
        StopAnimationCoroutines();
        InvokeInternalCallback(forced: true);
    }

    protected void InvokeInternalCallback(bool forced)
    {
        var callback = _internalCallback;
        _internalCallback = null;
        callback?.Invoke(forced);
    }

    /// <summary>Shows the window as it looks at the end of the animation.</summary>
    protected void PlayInstantAnimation(int stateHash)
    {
        StopAnimationCoroutines();
        if (Animator == null || !Animator.HasState(stateHash))
            return;
        Animator.Enabled = true;
        Animator.Play(stateHash);
        Animator.Step(0);
        // An animation that is played backwards looks right at its beginning.
        if (Animator.GetCurrentState().Speed >= 0)
        {
            Animator.Play(stateHash, 0, 1);
            Animator.Step(0);
        }
        Animator.Enabled = false;
    }

    protected void StopAnimationCoroutines()
    {
        if (Animator == null)
            return;
        Animator.ResetTrigger(ShowHash);
        Animator.ResetTrigger(HideHash);
        if (ShowAnimationInProgress)
        {
            _showAnimationCoroutine?.Stop();
            EndShow();
        }
        if (HideAnimationInProgress)
        {
            _hideAnimationCoroutine?.Stop();
            EndHide();
        }
    }

    protected void PlayCustomShowAnimation(int trigger, Action? callback)
    {
        StopAnimationCoroutines();
        if (Animator != null && Animator.HasParameter(trigger))
            Start(RunShow(trigger, callback), ref _showAnimationCoroutine);
        else
            callback?.Invoke();
    }

    protected void PlayCustomHideAnimation(int trigger, Action? callback)
    {
        StopAnimationCoroutines();
        if (Animator != null && Animator.HasParameter(trigger))
            Start(RunHide(trigger, callback), ref _hideAnimationCoroutine);
        else
            callback?.Invoke();
    }

    protected IEnumerator PlayAnimationToTheEnd(int trigger, Action? callback)
    {
        BeginAnimation(trigger);
        while (IsAnimating)
            yield return null;
        callback?.Invoke();
    }

    void BeginAnimation(int trigger)
    {
        Animator!.SetTrigger(trigger);
        Animator.Step(0);
    }

    float UsualSpeed => 1 / Math.Max(AnimatorScale, 0.01f);

    bool IsAnimating => Animator!.IsInTransition() || IsPlaying(Animator.GetCurrentState());

    static bool IsPlaying(in AnimatorStateInfo state) =>
        state.Length > 0 && (state.Speed < 0 ? state.NormalizedTime > 0 : state.NormalizedTime < 1);

    void Start(IEnumerator steps, ref Routine? animation)
    {
        var routine = Run(steps);
        if (routine.IsRunning)
            animation = routine;   // a routine that was over at once may have started the next one, which must not be overwritten
    }

    IEnumerator RunShow(int trigger, Action? callback)
    {
        ShowAnimationInProgress = true;
        var isUnasked = _underlayShadow && CoreHub.States is { IsUnasked: true };
        InputEnabled = false;   // until the window can be seen
        Animator!.Enabled = true;
        BeginAnimation(trigger);
        // The window comes when all of its pictures are there, and still are a frame later: some are chosen only when others have come.
        var opened = Time.UnscaledNow;
        var wholeFrames = 0;
        while (Graphics.IsDrawing && wholeFrames < 2 && Time.UnscaledNow < opened + LongestPictureWait)
        {
            Animator.Enabled = false;
            yield return null;
            wholeFrames = Graphic.AreReady(SceneObject) && !Assets.IsPictureAwaited ? wholeFrames + 1 : 0;
        }
        Animator.Enabled = true;
        PressRule.LeaveOut(Time.UnscaledNow - opened);
        // What comes by itself lies over something for which the player was reaching. He sees it before it hears him.
        InputEnabled = _allowsInputOnShow && !isUnasked;
        _staysOpenUntil = Time.UnscaledNow + SecondsToKeepOpen(isUnasked);
        if (isUnasked)
            CanvasGroup.BrightenButtons(SceneObject, PressRule.SecondsToSeeUnasked);
        var seen = Time.UnscaledNow + (isUnasked ? PressRule.SecondsToSeeUnasked : 0);
        while (IsAnimating || Time.UnscaledNow < seen)
            yield return null;
        EndShow();
        callback?.Invoke();
    }

    /// <summary>Seconds in which a tap beside the window is thought to be meant for what lies there.</summary>
    double SecondsToKeepOpen(bool isUnasked)
    {
        if (_mustBeRead)
            return PressRule.SecondsToRead;
        return isUnasked ? PressRule.SecondsToStop : 0;
    }

    IEnumerator RunHide(int trigger, Action? callback)
    {
        HideAnimationInProgress = true;
        while (ShowAnimationInProgress)
            yield return null;
        InputEnabled = _allowsInputOnHide;
        Animator!.Enabled = true;
        yield return PlayAnimationToTheEnd(trigger, null);
        EndHide();
        callback?.Invoke();
    }

    void EndShow()
    {
        _showAnimationCoroutine = null;
        ShowAnimationInProgress = false;
        Image.PrepareAll(SceneObject);
        Rest();
    }

    void EndHide()
    {
        _hideAnimationCoroutine = null;
        HideAnimationInProgress = false;
        Rest();
    }

    /// <summary>Switches the animator off, because a window that stands still does not need it, and takes clicks.</summary>
    void Rest()
    {
        InputEnabled = true;
        Animator!.Enabled = false;
    }

    Action? IBindingTarget.GetMethod(string name) => Bindings.GetMethod(name);

    IProperty? IBindingTarget.GetProperty(string name) => Bindings.GetProperty(name);

    IReadOnlyDictionary<string, FieldInfo> IBindingTarget.Editor_GetPropertiesFlatmap() => Bindings.GetFields();
}
