using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Lets a speech bubble open towards the middle of the screen. Its template has it in the right half.</summary>
public sealed class BubbleScreenFitter : Behaviour
{
    [Authored] RectTransform _body = null!, _tail = null!;
    Vector2 _bodyPosition;
    Vector3 _tailScale;

    protected override void OnWake() => (_bodyPosition, _tailScale) = (_body.AnchoredPosition, _tail.LocalScale);

    protected override void OnLateUpdate()
    {
        if (CoreHub.Core is not { FloatingHintManager: { } hints } || !hints.UICamera.IsAlive())
            return;
        var side = hints.ScreenToViewport(Transform.Position).X > 0.5f ? 1 : -1;
        _body.AnchoredPosition = _bodyPosition with { X = _bodyPosition.X * side };
        _tail.LocalScale = _tailScale with { X = _tailScale.X * side };
    }
}
