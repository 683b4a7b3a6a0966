using Engine;

namespace Game.World;

public enum SwingDirection
{
    Horizontal = 0,
    Vertical = 1,
}

/// <summary>Moves its object to and fro.</summary>
public sealed class LinearSwing : RandomizedScriptedAnimation
{
    [Authored] SwingDirection _dir;
    [Authored] Ease _ease = Ease.InOutSine;
    Vector3 _start;

    protected override void CaptureStart() => _start = Transform.LocalPosition;

    protected override Sequence BuildCycle(float period)
    {
        var direction = _dir == SwingDirection.Horizontal ? Vector3.UnitX : Vector3.UnitY;
        var reach = direction * (RandomSign() * DrawAmplitude() / 2);
        Transform.LocalPosition = _start + reach;
        return new Sequence().Append(MoveTo(_start - reach, period / 2)).Append(MoveTo(_start + reach, period / 2));
    }

    Tween MoveTo(Vector3 place, float seconds) => Transform.LocalMoveTo(place, seconds).SetEase(_ease);
}

/// <summary>Moves its object to the right or upwards, and begins again where it came from. Inverted, it goes the other way.</summary>
public sealed class LinearLoop : RandomizedScriptedAnimation
{
    [Authored] SwingDirection _dir;
    [Authored] Ease _ease = Ease.Linear;
    [Authored] bool _invertDirection;
    Vector3 _start;

    protected override void CaptureStart() => _start = Transform.LocalPosition;

    protected override Sequence BuildCycle(float period)
    {
        var direction = _dir == SwingDirection.Horizontal ? Vector3.UnitX : Vector3.UnitY;
        if (_invertDirection)
            direction = -direction;
        var reach = direction * (DrawAmplitude() / 2);
        Transform.LocalPosition = _start - reach;
        return new Sequence().Append(Transform.LocalMoveTo(_start + reach, period / 2).SetEase(_ease));
    }
}

/// <summary>Lets its object swing like a pendulum.</summary>
public sealed class AngularSwing : RandomizedScriptedAnimation
{
    public Ease Ease = Ease.InOutSine;

    float _start;   // degrees

    protected override void CaptureStart() => _start = Transform.LocalAngles.Z;

    protected override Sequence BuildCycle(float period)
    {
        var reach = RandomSign() * DrawAmplitude() / 2;
        TurnTo(_start + reach);
        return new Sequence()
            .Append(Turn(_start + reach, _start - reach, period / 2))
            .Append(Turn(_start - reach, _start + reach, period / 2));
    }

    Tween Turn(float from, float to, float seconds) => Tween.Float(from, to, seconds, TurnTo).SetEase(Ease).SetTarget(Transform);

    void TurnTo(float angle) => Transform.LocalAngles = Transform.LocalAngles with { Z = angle };
}

/// <summary>Lets its object hang in the wind: three gusts of the same strength, each after a while.</summary>
public sealed class WindAngularSwing : ScriptedAnimation
{
    const int Gusts = 3;

    [Authored] float _angle = 7;          // degrees to which a gust blows it
    [Authored] float _swingTime = 3.5f;   // seconds of a gust
    [Authored] float _minPauseTime = 0;   // seconds before a gust, at least
    [Authored] float _maxPauseTime = 5;
    [Authored] bool _overrideDefaultEase;
    [Authored] Ease _overriddenDefaultEase;
    float _start;

    protected override void Prepare() => _start = Transform.LocalAngles.Z;

    protected override Sequence BuildSequence()
    {
        var gusts = new Sequence();
        for (var i = 0; i < Gusts; i++)
        {
            gusts.AppendPause(Engine.Random.Range(_minPauseTime, _maxPauseTime));
            gusts.Append(Turn(_start, _start + _angle));
            gusts.Append(Turn(_start + _angle, _start));
        }
        if (_overrideDefaultEase)
            gusts.SetEase(_overriddenDefaultEase);
        return gusts;
    }

    Tween Turn(float from, float to) => Tween.Float(from, to, _swingTime / 2, TurnTo).SetTarget(Transform);

    void TurnTo(float angle) => Transform.LocalAngles = Transform.LocalAngles with { Z = angle };
}
