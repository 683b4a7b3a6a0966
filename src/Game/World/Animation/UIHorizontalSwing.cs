using Engine;

namespace Game.World;

/// <summary>Lets an object of the interface swing like a pendulum when that on which it hangs moves sideways.</summary>
public sealed class UIHorizontalSwing : Behaviour
{
    const float Gravity = -10;
    const float LimitSoftness = 0.2f;

    // How far the object swings to each side, in degrees.
    public float MinSwingAngle = -45;
    public float MaxSwingAngle = 45;

    // How strongly a jerk acts upon the object. Each copy takes a value between these.
    public float MinInertiaCenterDistance = 1;
    public float MaxInertiaCenterDistance = 1;

    // How strongly its own weight acts upon the object. Each copy takes a value between these.
    public float MinGravityCenterDistance = 1;
    public float MaxGravityCenterDistance = 1;

    public float Drag = 1;
    public bool IgnoreTimescale = true;

    float _inertiaBlend, _gravityBlend;   // 0 takes the lowest value, 1 the highest
    float _angularVelocity;               // degrees a second
    float _lastVelocity, _lastX;
    bool _isResetDue;

    protected override void OnWake() => App.FocusChanged += ResetAfterPause;

    protected override void OnDestroy() => App.FocusChanged -= ResetAfterPause;

    /// <summary>Begins anew, for the place before the pause tells nothing about the speed now.</summary>
    void ResetAfterPause(bool isFocused) => _isResetDue = true;

    protected override void OnEnable()
    {
        _isResetDue = true;
        _inertiaBlend = Engine.Random.Value;
        _gravityBlend = Engine.Random.Value;
    }

    void Reset()
    {
        _isResetDue = false;
        Transform.LocalAngles = Transform.LocalAngles with { Z = 0 };
        _lastX = Transform.Position.X;
        _lastVelocity = 0;
        _angularVelocity = 0;
    }

    protected override void OnUpdate()
    {
        var seconds = IgnoreTimescale ? Time.UnscaledDelta : Time.Delta;
        if (seconds <= 0)
            return;
        if (_isResetDue)
            Reset();
        var jerk = MeasureJerk(seconds);
        var angle = MathF.IEEERemainder(Transform.LocalAngles.Z, 360);
        Accelerate(jerk, angle, seconds);
        var swung = angle + seconds * _angularVelocity;
        var kept = Math.Clamp(swung, MinSwingAngle, MaxSwingAngle);
        if (kept != swung)
            _angularVelocity = 0;
        Transform.LocalAngles = Transform.LocalAngles with { Z = kept };
    }

    /// <summary>How strongly the place on which the object hangs was slowed down since the last frame.</summary>
    float MeasureJerk(float seconds)
    {
        var x = Transform.Position.X;
        var velocity = (x - _lastX) / seconds;
        var jerk = (_lastVelocity - velocity) / seconds;
        _lastX = x;
        _lastVelocity = velocity;
        return jerk;
    }

    void Accelerate(float jerk, float angle, float seconds)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var inertia = cos * jerk * float.Lerp(MinInertiaCenterDistance, MaxInertiaCenterDistance, _inertiaBlend);
        var weight = sin * float.Lerp(MinGravityCenterDistance, MaxGravityCenterDistance, _gravityBlend) * Gravity;
        _angularVelocity += seconds * (inertia + weight - _angularVelocity * Drag);
        if (_angularVelocity * angle <= 0)
            return;
        // The nearer it comes to the limit, the slower it gets.
        var left = Math.Min(Math.Abs(MinSwingAngle - angle), Math.Abs(MaxSwingAngle - angle));
        _angularVelocity *= MathF.Pow(left / ((MaxSwingAngle - MinSwingAngle) / 2), LimitSoftness);
    }
}
