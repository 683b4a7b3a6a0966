using System.Collections;
using System.Linq;
using System.Reflection;
using Binding;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// A window. It comes and goes with an animation, may put a shadow over everything behind it, and is what the bindings
/// inside it find their properties on. While it moves it takes no clicks, unless it says otherwise.
/// </summary>
/// <remarks>
/// The animator beside it needs, on its first layer, a trigger and a state "Show" and the same for "Hide"; without them
/// the window is there or gone at once.
/// </remarks>
public abstract class BaseUIContext : BaseContext, IBindingTarget, ISortableSceneObject, IAnimatedContext, IFlaggedContext, IRaycastFilter
{
    public static readonly int ShowHash = Animator.Hash("Show");
    public static readonly int HideHash = Animator.Hash("Hide");

    const double LongestPictureWait = 3;   // seconds

    /// <summary>Whoever taps on and on gets an answer after so many seconds all the same.</summary>
    const double LongestSeries = 3;

    static readonly Dictionary<Type, FieldInfo[]> _nestedTargetFields = [];
    static readonly Dictionary<Type, IReadOnlyDictionary<string, FieldInfo>> _flatmaps = [];

    /// <summary>2 makes the animations take twice as long.</summary>
    public float AnimatorScale = 1;

    [Authored] ContextActionFlags _activationFlags, _deactivationFlags;
    [Authored] bool _allowsInputOnShow, _allowsInputOnHide;
    [Authored] int _sortingOrder;
    [Authored] bool _underlayShadow, _waitsForCalm;
    readonly List<BaseWidget> _widgets = [];
    Listeners<Action> _forceUpdates;
    IBindingTarget[]? _nestedTargets;
    bool _isAskingNested;
    Action<bool>? _internalCallback;   // what follows the step that is being played; true when it was cut short
    Routine? _showAnimationCoroutine, _hideAnimationCoroutine;

    public event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    public Animator? Animator { get; protected set; }

    /// <summary>The window takes clicks; otherwise it still covers what lies behind it.</summary>
    public bool InputEnabled { get; protected set; } = true;

    public bool ShowAnimationInProgress { get; protected set; }

    public bool HideAnimationInProgress { get; protected set; }

    /// <summary>It is open, but waits unseen for its pictures.</summary>
    public bool IsStillUnseen => ShowAnimationInProgress && Animator is { Enabled: false };

    public virtual bool AnimationsInProgress => ShowAnimationInProgress || HideAnimationInProgress;

    bool IAnimatedContext.ShowInProgress => ShowAnimationInProgress;

    bool IAnimatedContext.HideInProgress => HideAnimationInProgress;

    ContextActionFlags IFlaggedContext.OwnActivationFlags => _activationFlags;

    ContextActionFlags IFlaggedContext.OwnDeactivationFlags => _deactivationFlags;

    public int SortedPosition => Transform.SiblingIndex;

    /// <summary>Above 0 the window is in front of the others, below 0 behind them.</summary>
    public int SortingOrder => _sortingOrder;

    public bool UnderlayShadow => _underlayShadow;

    public void SetSortingOrder(int order) => _sortingOrder = order;

    public void BringToFront()
    {
        Transform.MoveToFront();
        if (IsActivated)
            ApplyHotkeys();
    }

    public void SendToBack() => Transform.MoveToBack();

    /// <summary>The part of the window begins and ends with it from now on.</summary>
    public void RegisterWidget(BaseWidget widget) => _widgets.Add(widget);

    /// <summary>The shadow below this window was clicked.</summary>
    public void ShadowClicked() => OnShadowClicked();

    /// <summary>The properties are other objects now: all bindings fetch them again.</summary>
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
        // Windows come and go while the game is paused too, else a change of state would wait for ever.
        if (Animator != null)
            (Animator.Speed, Animator.IsUnscaled) = (UsualSpeed, true);
        (ShowAnimationInProgress, HideAnimationInProgress, InputEnabled) = (false, false, true);
        (_internalCallback, _showAnimationCoroutine, _hideAnimationCoroutine) = (null, null, null);
    }

    /// <summary>Somebody else switched the window off while it moved: what was under way is completed.</summary>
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
        // Called back while it closes, it must not be unloaded at the end of that.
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
        // One that begins may make others, and those begin too.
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

    /// <summary>What somebody else has switched off cannot move, and what nobody has seen yet must not flash up to go.</summary>
    bool IsAnimated(ContextActionFlags flags) => (flags & ContextActionFlags.NoAnimation) == 0 && SceneObject.IsActive && !IsStillUnseen;

    /// <summary>Completes the step with its animation, or at once when that cannot be played.</summary>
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

    /// <summary>A request that must not wait completes the step that is being played.</summary>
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

    /// <summary>The window looks as it does at the end of that animation.</summary>
    protected void PlayInstantAnimation(int stateHash)
    {
        StopAnimationCoroutines();
        if (Animator == null || !Animator.HasState(stateHash))
            return;
        Animator.Enabled = true;
        Animator.Play(stateHash);
        Animator.Step(0);
        // One that is played backwards begins where it would end.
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

    /// <summary>It has opened by itself and stands still, and its buttons light up in a moment.</summary>
    bool IsAboutToAnswer => _waitsForCalm && Animator!.GetCurrentState().NormalizedTime > 0.8f;

    bool IsAnimating => Animator!.IsInTransition() || IsPlaying(Animator.GetCurrentState());

    static bool IsPlaying(in AnimatorStateInfo state) =>
        state.Length > 0 && (state.Speed < 0 ? state.NormalizedTime > 0 : state.NormalizedTime < 1);

    void Start(IEnumerator steps, ref Routine? animation)
    {
        var routine = Run(steps);
        if (routine.IsRunning)
            animation = routine;   // one that was over at once may have led to the next
    }

    IEnumerator RunShow(int trigger, Action? callback)
    {
        ShowAnimationInProgress = true;
        InputEnabled = _allowsInputOnShow;
        Animator!.Enabled = true;
        BeginAnimation(trigger);
        // It comes when it can be seen as a whole. What fills it may need a frame to choose the pictures.
        var latest = Time.UnscaledNow + LongestPictureWait;
        for (var isNew = Graphics.IsDrawing; isNew || ((!Graphic.AreReady(SceneObject) || Assets.IsPictureAwaited) && Time.UnscaledNow < latest); isNew = false)
        {
            Animator.Enabled = false;
            yield return null;
        }
        Animator.Enabled = true;
        latest = Time.UnscaledNow + LongestSeries;
        while (IsAnimating)
        {
            Animator.Speed = IsAboutToAnswer && Input.IsSeriesGoingOn && Time.UnscaledNow < latest ? 0 : UsualSpeed;
            yield return null;
        }
        Animator.Speed = UsualSpeed;
        EndShow();
        callback?.Invoke();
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
        (_showAnimationCoroutine, ShowAnimationInProgress) = (null, false);
        Image.PrepareAll(SceneObject);
        Rest();
    }

    void EndHide()
    {
        (_hideAnimationCoroutine, HideAnimationInProgress) = (null, false);
        Rest();
    }

    /// <summary>A window that stands still costs no animation.</summary>
    void Rest()
    {
        InputEnabled = true;
        Animator!.Enabled = false;
    }

    // Bindings find properties and methods here, then on the targets that stand in the window's own fields.

    Action? IBindingTarget.GetMethod(string name) =>
        BindingTargetFlatmap.GetMethod(this, name) ?? AskNested(name, static (target, name) => target.GetMethod(name));

    IProperty? IBindingTarget.GetProperty(string name) =>
        BindingTargetFlatmap.GetProperty(this, name) ?? AskNested(name, static (target, name) => target.GetProperty(name));

    bool IBindingTarget.Editor_HasProperty(string name) => BindingTargetFlatmap.GetPropertyFieldInfo(this, name) != null
        || AskNested(name, static (target, name) => target.Editor_HasProperty(name) ? target : null) != null;

    /// <summary>The first answer. Windows may hold each other: one that is being asked already has nothing to add.</summary>
    T? AskNested<T>(string name, Func<IBindingTarget, string, T?> ask) where T : class
    {
        if (_isAskingNested)
            return null;
        _isAskingNested = true;
        try
        {
            foreach (var nested in NestedTargets)
                if (ask(nested, name) is { } found)
                    return found;
            return null;
        }
        finally
        {
            _isAskingNested = false;
        }
    }

    IReadOnlyDictionary<string, FieldInfo> IBindingTarget.Editor_GetPropertiesFlatmap()
    {
        if (_flatmaps.TryGetValue(GetType(), out var known))
            return known;
        var all = new Dictionary<string, FieldInfo>(BindingTargetFlatmap.GetCachedFlatmap(GetType()).Properties);
        _flatmaps.Add(GetType(), all);   // before the others are asked, for they may ask this one
        foreach (var nested in NestedTargets)
            foreach (var (name, field) in nested.Editor_GetPropertiesFlatmap().ToArray())
                all.TryAdd(name, field);
        return all;
    }

    IBindingTarget[] NestedTargets => _nestedTargets ??= FindNestedTargets();

    IBindingTarget[] FindNestedTargets()
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        if (!_nestedTargetFields.TryGetValue(GetType(), out var fields))
        {
            fields = Array.FindAll(DynamicTypesManager.GetCachedFields(GetType(), any), static f => typeof(IBindingTarget).IsAssignableFrom(f.FieldType));
            _nestedTargetFields.Add(GetType(), fields);
        }
        var targets = new List<IBindingTarget>();
        foreach (var field in fields)
            if (field.GetValue(this) is IBindingTarget target)
                targets.Add(target);
        return [.. targets];
    }
}
