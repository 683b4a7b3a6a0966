using Engine;

namespace Game.World;

public enum SwingDirection
{
    Horizontal = 0,
    Vertical = 1,
}

/// <summary>Goes to and fro.</summary>
public sealed class LinearSwing : RandomizedScriptedAnimation
{
    [Authored] SwingDirection _dir;
    [Authored] Ease _ease = Ease.InOutSine;
    Vector3 _start;

    protected override void CaptureStart() => _start = Transform.LocalPosition;

    protected override Sequence BuildCycle(float period)
    {
        var reach = (_dir == SwingDirection.Horizontal ? Vector3.UnitX : Vector3.UnitY) * (RandomSign() * DrawAmplitude() / 2);
        Transform.LocalPosition = _start + reach;
        return new Sequence().Append(Transform.LocalMoveTo(_start - reach, period / 2).SetEase(_ease)).Append(Transform.LocalMoveTo(_start + reach, period / 2).SetEase(_ease));
    }
}

/// <summary>Goes one way, and begins again where it came from: to the right or upwards, unless inverted.</summary>
public sealed class LinearLoop : RandomizedScriptedAnimation
{
    [Authored] SwingDirection _dir;
    [Authored] Ease _ease = Ease.Linear;
    [Authored] bool _invertDirection;
    Vector3 _start;

    protected override void CaptureStart() => _start = Transform.LocalPosition;

    protected override Sequence BuildCycle(float period)
    {
        var reach = (_dir == SwingDirection.Horizontal ? Vector3.UnitX : Vector3.UnitY) * (DrawAmplitude() / 2 * (_invertDirection ? -1 : 1));
        Transform.LocalPosition = _start - reach;
        return new Sequence().Append(Transform.LocalMoveTo(_start + reach, period / 2).SetEase(_ease));
    }
}

/// <summary>Swings about where it hangs.</summary>
public sealed class AngularSwing : RandomizedScriptedAnimation
{
    public Ease Ease = Ease.InOutSine;

    float _start;   // degrees

    protected override void CaptureStart() => _start = Transform.LocalAngles.Z;

    protected override Sequence BuildCycle(float period)
    {
        var reach = RandomSign() * DrawAmplitude() / 2;
        TurnTo(_start + reach);
        return new Sequence().Append(Turn(_start + reach, _start - reach, period / 2)).Append(Turn(_start - reach, _start + reach, period / 2));
    }

    Tween Turn(float from, float to, float seconds) => Tween.Float(from, to, seconds, TurnTo).SetEase(Ease).SetTarget(Transform);

    void TurnTo(float angle) => Transform.LocalAngles = Transform.LocalAngles with { Z = angle };
}

/// <summary>Hangs in the wind: three gusts of the same strength, each after a while.</summary>
public sealed class WindAngularSwing : ScriptedAnimation
{
    const int Gusts = 3;

    /// <summary>Degrees.</summary>
    [Authored] float _angle = 7;

    /// <summary>Seconds.</summary>
    [Authored] float _swingTime = 3.5f, _minPauseTime = 0, _maxPauseTime = 5;
    [Authored] bool _overrideDefaultEase;
    [Authored] Ease _overriddenDefaultEase;
    float _start;

    protected override void Prepare() => _start = Transform.LocalAngles.Z;

    protected override Sequence BuildSequence()
    {
        var gusts = new Sequence();
        for (var i = 0; i < Gusts; i++)
            gusts.AppendPause(Engine.Random.Range(_minPauseTime, _maxPauseTime)).Append(Turn(_start, _start + _angle)).Append(Turn(_start + _angle, _start));
        if (_overrideDefaultEase)
            gusts.SetEase(_overriddenDefaultEase);
        return gusts;
    }

    Tween Turn(float from, float to) =>
        Tween.Float(from, to, _swingTime / 2, angle => Transform.LocalAngles = Transform.LocalAngles with { Z = angle }).SetTarget(Transform);
}
