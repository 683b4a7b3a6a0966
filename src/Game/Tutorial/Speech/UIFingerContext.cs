using Engine;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// The pointing hand as a window of its own, which can also drag from one thing to another. Lessons use <see cref="TutorialFinger"/>,
/// which lies over all windows.
/// </summary>
public sealed class UIFingerContext : BaseUIContext
{
    const float FlySpeed = 10, FadeInSpeed = 2, FadeOutSpeed = 10;   // shares a second
    const float Margin = 1.3f * 0.5f;   // of the hand's size
    const float SlideSpeed = 3;

    [Authored] Image _handImage = null!;
    [Authored] Vector3 _handOffset, _arrowOffset;
    [Authored] Sprite _handSprite = null!, _arrowSprite = null!;

    CanvasGroup _group = null!;
    FingerPose _pose = null!;
    TutorialFinger.AnimationModeEnum _animationMode;
    Transform? _target, _target2;
    float _supressTime;

    public UIFingerContext SetTarget(Transform? target)
    {
        _target = target;
        _target2 = null;
        _supressTime = 0;
        return this;
    }

    /// <summary>Lets the hand go to and fro between two things.</summary>
    public UIFingerContext SetSliding(Transform from, Transform to)
    {
        SetWorkMode(TutorialFinger.AnimationModeEnum.Slide, TutorialFinger.RenderModeEnum.Hand);
        (_target, _target2) = (from, to);
        return this;
    }

    public UIFingerContext SetWorkMode(TutorialFinger.AnimationModeEnum animation, TutorialFinger.RenderModeEnum look)
    {
        _animationMode = animation;
        _handImage.Sprite = look == TutorialFinger.RenderModeEnum.Arrow ? _arrowSprite : _handSprite;
        _pose.Reset(look == TutorialFinger.RenderModeEnum.Arrow ? _arrowOffset : _handOffset);
        return this;
    }

    /// <summary>Hides the hand for so many seconds.</summary>
    public void Supress(float seconds) => _supressTime = Math.Max(_supressTime, seconds);

    public void SetTutorialArrow(bool isShown)
    {
        if (isShown)
            Activate<UIFingerContext>();
        else
            Deactivate<UIFingerContext>();
    }

    protected override void OnWake()
    {
        base.OnWake();
        _group = Get<CanvasGroup>()!;
        _pose = new(Transform, _handImage);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _group.Alpha = 0;
        _supressTime = 0;
    }

    protected override void OnUpdate()
    {
        _group.Alpha = Math.Clamp(_group.Alpha + (_supressTime > 0 ? -FadeOutSpeed : FadeInSpeed) * Time.Delta, 0, 1);
        _supressTime = Math.Max(0, _supressTime - Time.Delta);
        if (!_target.IsAlive())
            return;
        if (_animationMode == TutorialFinger.AnimationModeEnum.Slide && _target2.IsAlive())
        {
            Transform.Position = Vector3.Lerp(_target.Position, _target2.Position, CoreHub.TimeTools.GetAngledTime(SlideSpeed));
            return;
        }
        Transform.Position = Vector3.Lerp(Transform.Position, FindPoint(_target), Math.Clamp(Time.Delta * FlySpeed, 0, 1));
        if (!_target.SceneObject.IsActive)
            Supress(0.1f);
        switch (_animationMode)
        {
            case TutorialFinger.AnimationModeEnum.Press:
                _pose.Press(Time.Now);
                break;
            case TutorialFinger.AnimationModeEnum.Slide:
                _pose.Slide(Time.Now);
                break;
            default:
                _pose.Bob(Time.Now);
                break;
        }
    }

    Vector3 FindPoint(Transform target)
    {
        var point = target is RectTransform area ? area.ToWorldPoint(new(area.Rect.Center, 0)) : target.Position;
        if (target.SceneObject.GetInParents<Canvas>(includeInactive: true)?.ViewCamera is not { } camera)
            return point;
        var size = _handImage.Area.Rect.Size * new Vector2(Transform.WorldScale.X, Transform.WorldScale.Y);
        return _pose.KeepOnScreen(point, camera, Margin * size);
    }
}
