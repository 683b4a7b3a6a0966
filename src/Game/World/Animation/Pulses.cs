using Engine;

namespace Game.World;

public enum RotationDirection
{
    Clockwise = 0,
    CounterClockwise = 1,
}

/// <summary>Turns on and on.</summary>
public sealed class ConstantRotation : SyncScriptedAnimation
{
    [Authored] RotationDirection _direction;
    [Authored] float _period = 10;

    protected override float GetPeriod() => _period;

    protected override Sequence BuildCycle(float period)
    {
        var start = Transform.LocalAngles.Z;
        var turn = _direction == RotationDirection.Clockwise ? -360 : 360;
        return new Sequence().Append(Tween.Float(0, turn, period, angle => Transform.LocalAngles = Transform.LocalAngles with { Z = start + angle }).SetEase(Ease.Linear).SetTarget(Transform));
    }
}

/// <summary>Grows or shrinks, and comes back.</summary>
public sealed class ScalePulse : SyncScriptedAnimation
{
    [Authored] float _period = 10;
    [Authored] Vector3 _target = Vector3.One;

    protected override float GetPeriod() => _period;

    protected override Sequence BuildCycle(float period) => new Sequence().Append(Transform.ScaleTo(_target, period / 2).SetLoops(2, LoopKind.BackAndForth));
}

/// <summary>Stands still for a while, and then shakes its head.</summary>
public sealed class RotationPunch : SyncScriptedAnimation
{
    /// <summary>Seconds: of everything, and of the shaking in it.</summary>
    [Authored] float _fullPeriod = 1, _punchPeriod = 0.8f;

    /// <summary>Degrees.</summary>
    [Authored] float _amplitude = 30;
    float _start;

    protected override void CaptureStart() => _start = Transform.LocalAngles.Z;

    protected override float GetPeriod() => _fullPeriod;

    protected override Sequence BuildCycle(float period)
    {
        var shake = new Sequence().AppendPause((period - _punchPeriod) / 2).Append(TurnTo(_start + _amplitude / 2)).Append(TurnTo(_start - _amplitude / 2));
        shake.SetLoops(2, LoopKind.BackAndForth);
        return new Sequence().Append(shake);
    }

    Tween TurnTo(float angle) => Transform.RotateTo(new(0, 0, angle), _punchPeriod / 4);
}

/// <summary>Changes the colour of the sprite or the graphic that it is given.</summary>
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

/// <summary>Takes on a tint, and loses it again.</summary>
public sealed class ColorPulse : ColorAnimation
{
    protected override Sequence BuildCycle(float period) =>
        new Sequence().Append(Tween.Color(() => Shown, color => Shown = color, Tint, period / 2).SetLoops(2, LoopKind.BackAndForth).SetTarget(this));
}

/// <summary>Has its own colour where the curve is 1, and the tint where it is 0.</summary>
public sealed class ColorPulseByCurve : ColorAnimation
{
    [Authored] AnimationCurve _curve = AnimationCurve.Linear(0, 0, 1, 1);
    Color _own;

    protected override void CaptureStart() => _own = Shown;

    protected override Sequence BuildCycle(float period) => new Sequence().Append(
        Tween.Float(0, 1, period, phase => Shown = Color.Lerp(_own, Tint, 1 - _curve.Evaluate(phase * _curve.LastTime))).SetEase(Ease.Linear).SetTarget(this));
}
