using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Something that shows up over the world or the interface for a while: a rising number, a bubble, an arrow. It is
/// shown, then released, by its time or by its owner, and completed when it has gone from view; then it waits in its
/// pool to be shown again.
/// </summary>
[UpdateOrder(100)]   // when cameras and people have moved
public abstract class FloatingHint : Behaviour
{
    static readonly Dictionary<Type, Func<FloatingHint, IFTBehaviour>> _iftsConstructors = [];

    /// <summary>Units of its canvas that it needs between its point and the upper edge of the screen: where there are fewer, it hangs lower. 0 lets it go anywhere.</summary>
    [Authored] public readonly float RoomAbove;

    /// <summary>How far to the right it moves for each unit that it hangs lower, so that it stands beside a face and not on it.</summary>
    [Authored] public readonly float Aside;

    Transform? _origin;

    static FloatingHint() => FTFallPhysics.Initialize();

    /// <summary>It has gone, once for each time that it was shown.</summary>
    public event Action<FloatingHint>? OnComplete;

    /// <summary>It begins to go. A hint that is completed at once does not say so.</summary>
    public event Action<FloatingHint>? OnReleasing;

    /// <summary>Asked in every frame; the hint is completed when the answer is yes.</summary>
    public Func<FloatingHint, bool>? OnCustomMove { get; set; }

    /// <summary>Of two hints the one with the lower number has been there longer.</summary>
    public uint SpawnGeneration { get; set; }

    public FloatingHintDescriptor? Descriptor { get; set; }

    public Camera? WorldCamera { get; set; }

    public Camera? UiCamera { get; set; }

    /// <summary>Seconds of real time until it is released; 0 is for ever.</summary>
    public float ShowTime { get; private set; }

    /// <summary>It stays when all hints are swept away.</summary>
    public bool KeepAlive { get; private set; }

    public bool IsReleased { get; private set; } = true;

    public bool IsCompleted { get; private set; } = true;

    /// <summary>Its user hears just now that it has gone.</summary>
    internal bool IsGoing { get; set; }

    protected List<IFTBehaviour> IFTs { get; } = new(5);

    /// <summary>Makes <see cref="GetIFT{T}"/> build behaviours of a type when they are asked for.</summary>
    public static void RegisterFTConstructor(Type type, Func<FloatingHint, IFTBehaviour> constructor) => _iftsConstructors[type] = constructor;

    protected override void OnWake()
    {
        _origin = Transform.Parent;
        if (Get<Animator>() is { } animator)
            IFTs.Add(new FTAnimator(this, animator));
        if (Get<CanvasGroup>() is { } group)
            IFTs.Add(new FTFader(this, group));
        IFTs.Add(new FTWorldPosition(this));
    }

    /// <param name="showTime">Seconds of real time; 0 until somebody releases it.</param>
    /// <param name="sendBack">Behind the other hints of its kind instead of in front.</param>
    public FloatingHint Show(float showTime, bool sendBack = false)
    {
        (IsReleased, IsCompleted, IsGoing, KeepAlive, ShowTime) = (false, false, false, false, showTime);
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
            (IsReleased, OnReleasing) = (true, null);
            listeners.CallEach(this);
            if (!IsReleased)
                return;   // who heard of it has asked for a new hint and got this one
        }
        if (!IsLeaving)
            SetAnimationMode(FloatingAnimateModes.Fader);
    }

    /// <summary>Takes the hint away at once.</summary>
    public void ForceComplete()
    {
        if (IsCompleted)
            return;
        (IsReleased, IsCompleted) = (true, true);
        var listeners = OnComplete;
        (OnReleasing, OnComplete, OnCustomMove) = (null, null, null);
        ForgetUser();
        IsGoing = true;
        listeners.CallEach(this);
        // Who heard of it may have asked for a new hint and got this one, or destroyed it with its place.
        if (!IsGoing || IsDestroyed)
            return;
        IsGoing = false;
        UnlockTransform();
        SceneObject.SetActive(false);
        ReturnToOrigin();
    }

    /// <summary>The next one who gets this hint from its pool wants nothing of what the last one has asked for.</summary>
    protected virtual void ForgetUser() { }

    /// <summary>Some behaviour still has to finish before the hint can go.</summary>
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

    /// <summary>Stays over the target, wherever that goes.</summary>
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
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return this;
    }

    public FloatingHint ReturnToOrigin() => AttachTo(_origin.IsAlive() ? _origin : null);

    public void MoveInWorld(Vector3 worldPosition) => Transform.Position = WorldToScreen(worldPosition);

    /// <summary>From the world to the space of the interface's camera, in which hints live.</summary>
    public Vector3 WorldToScreen(Vector3 point) => WorldCamera!.PointTo(UiCamera!, point);

    public Vector3 WorldToScreenVector(Vector3 vector) => WorldToScreen(vector) - WorldToScreen(Vector3.Zero);

    public Vector3 TransformToScreen(Transform transform) => transform is RectTransform ? transform.Position : WorldToScreen(transform.Position);

    /// <summary>The behaviour of that type; one that can be built is built when it is missing.</summary>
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
        // Handed out by its pool, but not shown yet.
        if (IsCompleted)
            return;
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
        // What it followed is gone, and with that the reason to stay.
        if (IsReleased && !IsCompleted && !IsLeaving)
            SetAnimationMode(FloatingAnimateModes.Fader);
        if (OnCustomMove?.Invoke(this) == true)
            ForceComplete();
    }
}
