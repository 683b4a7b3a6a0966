using Engine;
using Game.World;
using Varnholt.Tools;

namespace Game.Tutorial;

/// <summary>
/// The hand that shows where to tap. It flies to its target, follows it, and stays on the screen. Around the target it casts a light
/// over the darkness, which gathers when somebody taps beside it.
/// </summary>
public sealed class TutorialFinger : Behaviour
{
    internal const float PressScale = 0.2f, PressSpeed = 5, Margin = 0.2f;   // of the hand's size
    const float FlySpeed = 10, FadeInSpeed = 2, FadeOutSpeed = 10;   // shares a second
    const float HeightOverGround = 0.2f, MovedSquared = 1e-4f;

    /// <summary>
    /// How far below the middle of a button the hand touches it, as a share of its height. So the player can read what stands on it.
    /// </summary>
    const float BelowCenter = 0.28f;

    [Authored] Image _handImage = null!;
    [Authored] Vector3 _handOffset, _arrowOffset;
    [Authored] Sprite _handSprite = null!, _arrowSprite = null!;
    [Authored] SceneObject _trail = null!;
    [Authored] ParticleSystem _explo = null!;
    [Authored] TutorialLight _light = null!;

    CanvasGroup _group = null!;
    FingerPose _pose = null!;
    Transform? _target;
    Transform? _pointed;   // the part of the target that the hand touches
    Canvas? _targetCanvas, _canvas;
    Camera? _targetCamera;
    AnimationModeEnum _mode;
    double _suppressedUntil;
    bool _isBurstArmed;

    static TutorialFinger() => GameLoop.OnReset(static () => Instance = null);

    public enum AnimationModeEnum
    {
        Press = 0,

        /// <summary>The hand drags something.</summary>
        Slide = 1,
        Arrow = 2,
    }

    public enum RenderModeEnum
    {
        Hand = 0,
        Arrow = 1,
    }

    /// <summary>The one finger of the game. Null in scenes that have no lessons.</summary>
    public static TutorialFinger? Instance { get; private set; }

    public Transform? Target => _target;

    /// <summary>Sends the finger to a target. Without one it fades and rests.</summary>
    public void SetTarget(Transform? target)
    {
        _isBurstArmed = true;
        var isResting = !SceneObject.ActiveSelf;
        _target = target;
        _light.Show(target);
        if (target == null)
        {
            ForgetPointed();
            return;
        }
        SceneObject.SetActive(true);
        // Nobody follows a hand across the screen that he has not seen yet: it comes from below.
        if (isResting)
            Transform.Position = FindPoint(target) - new Vector3(0, _handImage.Area.Rect.Height * Transform.WorldScale.Y, 0);
    }

    public void SetWorkMode(AnimationModeEnum animation, RenderModeEnum look)
    {
        _handImage.Sprite = look == RenderModeEnum.Arrow ? _arrowSprite : _handSprite;
        _pose.Reset(look == RenderModeEnum.Arrow ? _arrowOffset : _handOffset);
        _mode = animation;
        _trail.SetActive(animation == AnimationModeEnum.Slide);
    }

    /// <summary>Hides the finger for a while.</summary>
    /// <param name="seconds">Seconds of real time.</param>
    public void Suppress(float seconds) => _suppressedUntil = Math.Max(_suppressedUntil, Time.UnscaledNow + seconds);

    protected override void OnWake()
    {
        Instance = this;
        _group = Get<CanvasGroup>()!;
        _canvas = GetInParents<Canvas>(includeInactive: true);
        _pose = new(Transform, _handImage);
        _group.Alpha = 0;
        _trail.SetActive(false);
        SceneObject.SetActive(false);
    }

    protected override void OnDisable() => _group.Alpha = 0;

    protected override void OnUpdate()
    {
        if (!_target.IsAlive() && _target != null)
            SetTarget(null);
        var moved = Fly();
        Fade();
        var isSeen = _group.Alpha >= 0.5f;
        switch (_mode)
        {
            case AnimationModeEnum.Arrow:
                _pose.Bob(TimeTools.DoubleTimeS);
                break;
            case AnimationModeEnum.Slide:
                _trail.SetActive(isSeen);
                _pose.Slide(TimeTools.DoubleTimeS);
                break;
            default:
                _trail.SetActive(isSeen && moved > MovedSquared);
                Burst(_pose.Press(TimeTools.DoubleTimeS));
                break;
        }
    }

    /// <summary>Brings the finger nearer to its target.</summary>
    /// <returns>How far the finger has moved, squared.</returns>
    float Fly()
    {
        if (_target == null)
            return 0;
        var from = Transform.Position;
        Transform.Position = Vector3.Lerp(from, FindPoint(_target), Math.Clamp(Time.UnscaledDelta * FlySpeed, 0, 1));
        return (Transform.Position - from).LengthSquared();
    }

    void Fade()
    {
        if (_target is { SceneObject.IsActive: true } && Time.UnscaledNow >= _suppressedUntil)
        {
            _group.Alpha = Math.Min(_group.Alpha + FadeInSpeed * Time.UnscaledDelta, 1);
            return;
        }
        _group.Alpha = Math.Max(_group.Alpha - FadeOutSpeed * Time.UnscaledDelta, 0);
        if (_group.Alpha == 0 && _target == null)
            SceneObject.SetActive(false);
    }

    /// <summary>Shows a burst once whenever the hand touches its target.</summary>
    /// <param name="press">By how much the hand is larger than when it touches.</param>
    void Burst(float press)
    {
        if (press > 0.02f)
            _isBurstArmed = true;
        else if (press < 0.01f && _isBurstArmed && !_trail.ActiveSelf && _group.Alpha >= 0.5f)
        {
            _isBurstArmed = false;
            _explo.Play();
        }
    }

    /// <summary>Forgets what the hand touched, for the window may have gone.</summary>
    void ForgetPointed()
    {
        _pointed = null;
        _targetCanvas = null;
        _targetCamera = null;
    }

    /// <summary>Finds where the hand has to be to touch the target.</summary>
    Vector3 FindPoint(Transform target)
    {
        if (target.SceneObject.Get<IFingerTarget>() is { } source)
            target = source.FingerPoint;
        if (target != _pointed)
        {
            _pointed = target;
            _targetCanvas = target.SceneObject.GetInParents<Canvas>(includeInactive: true)?.Root;
            _targetCamera = _targetCanvas?.ViewCamera ?? Camera.Main;
        }
        if (_canvas?.ViewCamera is not { } own)
            return FindTip(target, -BelowCenter);
        var size = _handImage.Area.Rect.Size * new Vector2(Transform.WorldScale.X, Transform.WorldScale.Y);
        var point = ToOwnView(FindTip(target, -BelowCenter), own);
        if (_pose.FindRoom(point, own, size))
            point = ToOwnView(FindTip(target, BelowCenter), own);
        return _pose.KeepOnScreen(point, own, Margin * size);
    }

    /// <summary>Finds the point at which the hand touches the target.</summary>
    /// <param name="height">How far the point lies over the middle of something on a canvas, as a share of its height.</param>
    Vector3 FindTip(Transform target, float height)
    {
        var point = target.Position;
        if (target is RectTransform area)
            point = area.ToWorldPoint(new(area.Rect.Center + new Vector2(0, height * area.Rect.Height), 0));
        return _targetCanvas == null ? point with { Y = point.Y + HeightOverGround } : point;
    }

    /// <summary>Turns a point of the room into the point of the finger's canvas that covers it.</summary>
    Vector3 ToOwnView(Vector3 point, Camera own)
    {
        var isInRoom = _targetCanvas is null or { Mode: CanvasMode.World };
        if (!isInRoom || !_targetCamera.IsAlive())
            return point;
        return own.ViewportToWorld(_targetCamera.WorldToViewport(point)) with { Z = Transform.Position.Z };
    }
}
