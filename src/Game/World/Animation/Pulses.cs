using Engine;

namespace Game.World;

public enum RotationDirection
{
    Clockwise = 0,
    CounterClockwise = 1,
}

/// <summary>Turns its object round and round.</summary>
public sealed class ConstantRotation : SyncScriptedAnimation
{
    [Authored] RotationDirection _direction;
    [Authored] float _period = 10;

    protected override float GetPeriod() => _period;

    protected override Sequence BuildCycle(float period)
    {
        var start = Transform.LocalAngles.Z;
        var turn = _direction == RotationDirection.Clockwise ? -360 : 360;
        return new Sequence()
            .Append(Tween.Float(0, turn, period, angle => Transform.LocalAngles = Transform.LocalAngles with { Z = start + angle })
                .SetEase(Ease.Linear)
                .SetTarget(Transform));
    }
}

/// <summary>Lets its object grow or shrink to another size and back.</summary>
public sealed class ScalePulse : SyncScriptedAnimation
{
    [Authored] float _period = 10;
    [Authored] Vector3 _target = Vector3.One;

    protected override float GetPeriod() => _period;

    protected override Sequence BuildCycle(float period) =>
        new Sequence().Append(Transform.ScaleTo(_target, period / 2).SetLoops(2, LoopKind.BackAndForth));
}

/// <summary>Lets its object shake after each pause.</summary>
public sealed class RotationPunch : SyncScriptedAnimation
{
    [Authored] float _fullPeriod = 1;      // seconds, with the pause
    [Authored] float _punchPeriod = 0.8f;  // seconds of shaking
    [Authored] float _amplitude = 30;      // degrees from one side to the other
    float _start;

    protected override void CaptureStart() => _start = Transform.LocalAngles.Z;

    protected override float GetPeriod() => _fullPeriod;

    protected override Sequence BuildCycle(float period)
    {
        var shake = new Sequence()
            .AppendPause((period - _punchPeriod) / 2)
            .Append(TurnTo(_start + _amplitude / 2))
            .Append(TurnTo(_start - _amplitude / 2));
        shake.SetLoops(2, LoopKind.BackAndForth);
        return new Sequence().Append(shake);
    }

    Tween TurnTo(float angle) => Transform.RotateTo(new(0, 0, angle), _punchPeriod / 4);
}

/// <summary>Changes the colour of a sprite, or of a graphic of the interface.</summary>
public abstract class ColorAnimation : SyncScriptedAnimation
{
    [Authored] float _period = 10;
    [Authored] Color _tint = Color.White;
    [Authored] SpriteRenderer? _spriteRenderer = null;
    [Authored] Graphic? _uiGraphics = null;

    protected Color Tint => _tint;

    protected Color Shown
    {
        get => _spriteRenderer?.Color ?? _uiGraphics?.Color ?? Color.White;
        set
        {
            if (_spriteRenderer != null)
                _spriteRenderer.Color = value;
            else if (_uiGraphics != null)
                _uiGraphics.Color = value;
        }
    }

    protected override float GetPeriod() => _period;
}

/// <summary>Fades to a tint and back.</summary>
public sealed class ColorPulse : ColorAnimation
{
    protected override Sequence BuildCycle(float period) => new Sequence()
        .Append(Tween.Color(() => Shown, color => Shown = color, Tint, period / 2)
            .SetLoops(2, LoopKind.BackAndForth)
            .SetTarget(this));
}

/// <summary>Fades along a curve: where it is 1 the own colour is seen, and where it is 0 the tint.</summary>
public sealed class ColorPulseByCurve : ColorAnimation
{
    [Authored] AnimationCurve _curve = AnimationCurve.Linear(0, 0, 1, 1);
    Color _own;

    protected override void CaptureStart() => _own = Shown;

    protected override Sequence BuildCycle(float period) =>
        new Sequence().Append(Tween.Float(0, 1, period, Show).SetEase(Ease.Linear).SetTarget(this));

    void Show(float phase) => Shown = Color.Lerp(_own, Tint, 1 - _curve.Evaluate(phase * _curve.LastTime));
}
