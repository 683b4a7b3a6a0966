using Binding;
using Engine;
using Game.Clients;
using Game.Equipment;
using Game.World;
using SVCore;

namespace Varnholt.Tools.FloatingHints;

/// <summary>
/// The bubble over a guest. It shows the one or two things that he wants, and around them a ring that tells how long he will still wait.
/// The player serves him by a tap on it.
/// </summary>
public sealed class WishBubble : UIFloatingHint, IRaycastFilter
{
    double _shownSince;

    public readonly SpriteProperty Sprite1 = new(), Sprite2 = new();
    public readonly ColorProperty BaseColor = new(), FillColor = new();

    /// <summary>How much of the present phase of patience is left, from 1 to 0.</summary>
    public readonly FloatProperty Phase = new();
    public readonly EnumProperty<PatiencePhase> Stage = new(), NextStage = new();
    public readonly BoolProperty IsVip = new(), IsTimeout = new(), BlueOngoing = new(), PinkOngoing = new();

    /// <summary>Points of the bubble that its template names.</summary>
    public readonly TransformProperty PinkCenterTransform = new(), CenterTransform = new();

    public event Action? OnClick;

    /// <summary>The guest who wants what the bubble shows.</summary>
    public IClient? Guest { get; set; }

    /// <summary>
    /// True for an order, which may appear just where the player taps something else. Somebody who comes to the desk can be seen coming.
    /// </summary>
    public bool IsSurprise { get; set; }

    public WishBubble SetSprites(Sprite? first, Sprite? second)
    {
        Sprite1.Value = first;
        Sprite2.Value = second;
        return this;
    }

    public WishBubble SetBaseColor(Color color)
    {
        BaseColor.Value = color;
        return this;
    }

    public WishBubble SetFillColor(Color color)
    {
        FillColor.Value = color;
        return this;
    }

    public WishBubble SetPhase(float phase)
    {
        Phase.Value = phase;
        return this;
    }

    public WishBubble SetStage(PatiencePhase stage, PatiencePhase next, bool instant)
    {
        Stage.SetValue(stage, instant);
        NextStage.SetValue(next, instant);
        return this;
    }

    public WishBubble SetOngoings(bool isPink, bool isBlue, bool instant)
    {
        PinkOngoing.SetValue(isPink, instant);
        BlueOngoing.SetValue(isBlue, instant);
        return this;
    }

    public WishBubble SetVip(bool isVip)
    {
        IsVip.Value = isVip;
        return this;
    }

    public WishBubble SetTimeout(bool isTimeout)
    {
        IsTimeout.Value = isTimeout;
        return this;
    }

    public Transform? GetCenterTransform() => CenterTransform.Value;

    public Transform? GetPinkCenterTransform() => PinkCenterTransform.Value;

    public void PlayClickAnimation() => PlacementTweens.PlayClickBounce(Transform);

    /// <summary>Called by the button in the template.</summary>
    public void ProcessClick() => OnClick?.Invoke();

    /// <summary>True when the player can mean the bubble by a tap: he has seen it, and its guest can be helped.</summary>
    bool CanBeMeant => Guest is not { CanBeTapped: false } && (!IsSurprise || Time.UnscaledNow >= _shownSince + PressRule.SecondsToReact);

    /// <summary>True unless the tap is for something else: what stands behind the bubble gets a tap that cannot be meant for it.</summary>
    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) =>
        !IsReleased && (CanBeMeant || !IsAnythingBehind(screenPosition, camera));

    bool IsAnythingBehind(Vector2 screenPosition, Camera? camera) =>
        ZCaster.IsAnythingAt(screenPosition)
        || (camera != null && Get<BubbleSide>()?.IsOverAnotherAt(camera.ScreenToWorld(new(screenPosition, 0))) == true);

    protected override void OnEnable() => _shownSince = Time.UnscaledNow;

    protected override void ForgetUser()
    {
        OnClick = null;
        Guest = null;
    }

    protected override void OnDestroy() => Tween.Kill(Transform);
}
