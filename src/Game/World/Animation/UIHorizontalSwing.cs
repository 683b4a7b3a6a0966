using Engine;

namespace Game.World;

/// <summary>Hangs on something that moves sideways, and swings like a pendulum when it does.</summary>
public sealed class UIHorizontalSwing : Behaviour
{
    const float Gravity = -10, LimitSoftness = 0.2f;

    /// <summary>Degrees.</summary>
    public float MinSwingAngle = -45, MaxSwingAngle = 45;

    // How strongly a jerk and its own weight act upon it. Each copy takes a value between.
    public float MinInertiaCenterDistance = 1, MaxInertiaCenterDistance = 1, MinGravityCenterDistance = 1, MaxGravityCenterDistance = 1;

    public float Drag = 1;
    public bool IgnoreTimescale = true;

    float _inertiaBlend, _gravityBlend;
    float _angularVelocity, _lastVelocity, _lastX;
    bool _isResetDue;

    protected override void OnWake() => App.FocusChanged += ResetAfterPause;

    protected override void OnDestroy() => App.FocusChanged -= ResetAfterPause;

    /// <summary>Where it hung before tells nothing about the time in between.</summary>
    void ResetAfterPause(bool isFocused) => _isResetDue = true;

    protected override void OnEnable()
    {
        _isResetDue = true;
        (_inertiaBlend, _gravityBlend) = (Engine.Random.Value, Engine.Random.Value);
    }

    void Reset()
    {
        _isResetDue = false;
        Transform.LocalAngles = Transform.LocalAngles with { Z = 0 };
        (_lastX, _angularVelocity, _lastVelocity) = (Transform.Position.X, 0, 0);
    }

    protected override void OnUpdate()
    {
        var seconds = IgnoreTimescale ? Time.UnscaledDelta : Time.Delta;
        if (seconds <= 0)
            return;
        if (_isResetDue)
            Reset();
        var x = Transform.Position.X;
        var velocity = (x - _lastX) / seconds;
        var jerk = (_lastVelocity - velocity) / seconds;
        (_lastX, _lastVelocity) = (x, velocity);

        var angle = MathF.IEEERemainder(Transform.LocalAngles.Z, 360);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        _angularVelocity += seconds * (cos * jerk * float.Lerp(MinInertiaCenterDistance, MaxInertiaCenterDistance, _inertiaBlend)
            + sin * float.Lerp(MinGravityCenterDistance, MaxGravityCenterDistance, _gravityBlend) * Gravity - _angularVelocity * Drag);
        if (_angularVelocity * angle > 0)
        {
            var left = Math.Min(Math.Abs(MinSwingAngle - angle), Math.Abs(MaxSwingAngle - angle));
            _angularVelocity *= MathF.Pow(left / ((MaxSwingAngle - MinSwingAngle) / 2), LimitSoftness);
        }
        var swung = angle + seconds * _angularVelocity;
        var kept = Math.Clamp(swung, MinSwingAngle, MaxSwingAngle);
        if (kept != swung)
            _angularVelocity = 0;
        Transform.LocalAngles = Transform.LocalAngles with { Z = kept };
    }
}
