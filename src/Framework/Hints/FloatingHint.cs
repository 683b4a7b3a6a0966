using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Something that shows up over the world or the interface for a while: a rising number, a bubble, an arrow. A hint is shown, later
/// released by its time or its user, and completed when it has gone from view. Then it waits in its pool to be shown again.
/// </summary>
[UpdateOrder(100)]   // after cameras and people have moved
public abstract class FloatingHint : Behaviour
{
    static readonly Dictionary<Type, Func<FloatingHint, IFTBehaviour>> _iftsConstructors = [];

    /// <summary>
    /// Units of the canvas that the hint needs between its point and the upper edge of the screen. Where there are fewer, it hangs lower.
    /// With 0 it can hang anywhere.
    /// </summary>
    [Authored] public readonly float RoomAbove;

    /// <summary>
    /// How far the hint moves aside for each unit that it hangs lower, so that it stands beside a face and not on it.
    /// </summary>
    [Authored] public readonly float Aside;

    Transform? _origin;

    /// <summary>To which side the hint moves when it hangs lower: 1 is to the right, -1 to the left.</summary>
    public float AsideTo { get; set; } = 1;

    /// <summary>How far the hint has moved to its side, in the space in which hints live.</summary>
    public float MovedAside { get; internal set; }

    static FloatingHint() => FTFallPhysics.Initialize();

    /// <summary>Tells that the hint has gone, once for each time that it was shown.</summary>
    public event Action<FloatingHint>? OnComplete;

    /// <summary>Tells that the hint begins to go. A hint that is completed at once does not tell this.</summary>
    public event Action<FloatingHint>? OnReleasing;

    /// <summary>Moves the hint in every frame. The hint is completed when the answer is true.</summary>
    public Func<FloatingHint, bool>? OnCustomMove { get; set; }

    /// <summary>Tells which of two hints is older: the one with the lower number.</summary>
    public uint SpawnGeneration { get; set; }

    public FloatingHintDescriptor? Descriptor { get; set; }

    public Camera? WorldCamera { get; set; }

    public Camera? UiCamera { get; set; }

    /// <summary>Seconds of real time until the hint is released. With 0 it stays until somebody releases it.</summary>
    public float ShowTime { get; private set; }

    /// <summary>True for a hint that stays when all others are swept away.</summary>
    public bool KeepAlive { get; private set; }

    public bool IsReleased { get; private set; } = true;

    public bool IsCompleted { get; private set; } = true;

    /// <summary>True while the hint is just telling its user that it has gone.</summary>
    internal bool IsGoing { get; set; }

    protected List<IFTBehaviour> IFTs { get; } = new(5);

    /// <summary>Lets <see cref="GetIFT{T}"/> build behaviours of a type when they are asked for.</summary>
    public static void RegisterFTConstructor(Type type, Func<FloatingHint, IFTBehaviour> constructor) =>
        _iftsConstructors[type] = constructor;

    protected override void OnWake()
    {
        _origin = Transform.Parent;
        if (Get<Animator>() is { } animator)
            IFTs.Add(new FTAnimator(this, animator));
        if (Get<CanvasGroup>() is { } group)
            IFTs.Add(new FTFader(this, group));
        IFTs.Add(new FTWorldPosition(this));
    }

    /// <param name="showTime">Seconds of real time for which the hint is shown; 0 until somebody releases it.</param>
    /// <param name="sendBack">Puts the hint behind the others of its kind, instead of in front of them.</param>
    public FloatingHint Show(float showTime, bool sendBack = false)
    {
        IsReleased = false;
        IsCompleted = false;
        IsGoing = false;
        KeepAlive = false;
        ShowTime = showTime;
        if (sendBack)
            Transform.MoveToBack();
        else
            Transform.MoveToFront();
        SceneObject.SetActive(true);
        for (var i = 0; i < IFTs.Count; i++)
            IFTs[i].Reset();
        return this;
    }

    public FloatingHint Show(Vector3 position, float showTime)
    {
        Transform.Position = position;
        return Show(showTime);
    }

    /// <summary>Lets the hint go in its own way.</summary>
    public void Release()
    {
        if (!IsReleased)
        {
            var listeners = OnReleasing;
            IsReleased = true;
            OnReleasing = null;
            listeners.CallEach(this);
            if (!IsReleased)
                return;   // a listener has asked for a new hint and got this one
        }
        if (!IsLeaving)
            SetAnimationMode(FloatingAnimateModes.Fader);
    }

    /// <summary>Takes the hint away at once.</summary>
    public void ForceComplete()
    {
        if (IsCompleted)
            return;
        IsReleased = true;
        IsCompleted = true;
        var listeners = OnComplete;
        OnReleasing = null;
        OnComplete = null;
        OnCustomMove = null;
        ForgetUser();
        IsGoing = true;
        listeners.CallEach(this);
        // A listener may have asked for a new hint and got this one, or may have destroyed it together with its place.
        if (!IsGoing || IsDestroyed)
            return;
        IsGoing = false;
        UnlockTransform();
        SceneObject.SetActive(false);
        ReturnToOrigin();
    }

    /// <summary>Undoes all changes that the last user has made to the hint, before the next one gets it from the pool.</summary>
    protected virtual void ForgetUser() { }

    /// <summary>True while a behaviour of the hint still has to finish before the hint can go.</summary>
    internal bool IsLeaving
    {
        get
        {
            for (var i = 0; i < IFTs.Count; i++)
                if (IFTs[i].IsBlockingRelease)
                    return true;
            return false;
        }
    }

    public FloatingHint SetAnimationMode(FloatingAnimateModes mode)
    {
        if (mode == FloatingAnimateModes.Animator && GetIFT<FTAnimator>() is { } animator)
            animator.Launch();
        else if (mode != FloatingAnimateModes.Custom)
            GetIFT<FTFader>()?.Launch();
        return this;
    }

    /// <summary>Lets the animator bring the hint in, and out again when it is released.</summary>
    public FloatingHint LaunchAnimator(float speed)
    {
        if (GetIFT<FTAnimator>() is { } animator)
            animator.SetSpeed(speed).Launch();
        else
            Prod.LogError("The hint has no animator to launch.", this);
        return this;
    }

    /// <summary>Keeps the hint over the target, wherever that goes.</summary>
    public FloatingHint LockTransform(Transform target)
    {
        GetIFT<FTWorldPosition>()?.LockTransform(target).Launch();
        return this;
    }

    public void UnlockTransform() => GetIFT<FTWorldPosition>()?.Reset();

    public FloatingHint SetShowTime(float seconds)
    {
        ShowTime = seconds;
        return this;
    }

    public FloatingHint SetKeepAlive()
    {
        KeepAlive = true;
        return this;
    }

    public FloatingHint AttachTo(Transform? parent)
    {
        Transform.SetParent(parent, keepWorldPlace: false);
        Transform.LocalPosition = Vector3.Zero;
        Transform.LocalRotation = Quaternion.Identity;
        Transform.LocalScale = Vector3.One;
        return this;
    }

    public FloatingHint ReturnToOrigin() => AttachTo(_origin.IsAlive() ? _origin : null);

    public void MoveInWorld(Vector3 worldPosition) => Transform.Position = WorldToScreen(worldPosition);

    /// <summary>The place of a point of the world in the space of the interface's camera, in which hints live.</summary>
    public Vector3 WorldToScreen(Vector3 point) => WorldCamera!.PointTo(UiCamera!, point);

    public Vector3 WorldToScreenVector(Vector3 vector) => WorldToScreen(vector) - WorldToScreen(Vector3.Zero);

    public Vector3 TransformToScreen(Transform transform) =>
        transform is RectTransform ? transform.Position : WorldToScreen(transform.Position);

    /// <summary>
    /// The hint's behaviour of this type. A missing one is built if there is a constructor for it, else the answer is null.
    /// </summary>
    public T? GetIFT<T>() where T : class, IFTBehaviour
    {
        for (var i = 0; i < IFTs.Count; i++)
            if (IFTs[i] is T found)
                return found;
        if (!_iftsConstructors.TryGetValue(typeof(T), out var construct) || construct(this) is not T made)
            return null;
        IFTs.Add(made);
        return made;
    }

    protected override void OnLateUpdate()
    {
        if (IsCompleted)
            return;   // the pool has handed the hint out, but nobody has shown it yet
        if (ShowTime > 0)
        {
            ShowTime -= Time.UnscaledDelta;
            if (ShowTime <= 0)
            {
                ShowTime = 0;
                Release();
            }
        }
        for (var i = 0; i < IFTs.Count && !IsCompleted; i++)
            if (IFTs[i].IsActive)
                IFTs[i].Update();
        // The target that the hint followed is gone, and with it the reason to stay.
        if (IsReleased && !IsCompleted && !IsLeaving)
            SetAnimationMode(FloatingAnimateModes.Fader);
        if (OnCustomMove?.Invoke(this) == true)
            ForceComplete();
    }
}
