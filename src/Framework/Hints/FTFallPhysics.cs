using Engine;

namespace SVCore;

/// <summary>Throws the hint, or the part of it that is marked, up and lets it fall.</summary>
public sealed class FTFallPhysics : IFTBehaviour
{
    const float FastestFall = -10;   // units a second

    readonly Component _host;
    readonly Vector3 _origin;
    float _gravity, _friction;
    Vector3 _punchVelocity, _currentPunchVelocity;

    public FTFallPhysics(FloatingHint hint)
    {
        _host = (Component?)hint.GetInChildren<FTFallPhysicsElement>(includeInactive: true) ?? hint;
        _origin = _host.Transform.LocalPosition;
    }

    public bool IsActive { get; private set; }

    public bool IsBlockingRelease => false;

    /// <summary>Lets hints build this behaviour when they are asked for it.</summary>
    public static void Initialize() =>
        FloatingHint.RegisterFTConstructor(typeof(FTFallPhysics), static hint => new FTFallPhysics(hint));

    /// <param name="punchVelocity">The speed at the start, in units a second.</param>
    /// <param name="friction">The part of the sideways speed that is left in the end.</param>
    /// <param name="gravity">How much faster the hint falls with each second, in units a second.</param>
    public FTFallPhysics Configure(Vector2 punchVelocity, float friction, float gravity)
    {
        _punchVelocity = new(punchVelocity, 0);
        _currentPunchVelocity = _punchVelocity;
        _friction = friction;
        _gravity = gravity;
        return this;
    }

    public void Launch() => IsActive = true;

    public void Reset()
    {
        IsActive = false;
        if (_host is FTFallPhysicsElement)
            _host.Transform.LocalPosition = _origin;
        _currentPunchVelocity = _punchVelocity;
    }

    public void Update()
    {
        var seconds = Time.Delta;
        _host.Transform.LocalPosition += _currentPunchVelocity * seconds;
        var (x, y) = (_currentPunchVelocity.X, _currentPunchVelocity.Y);
        x += Math.Clamp(x * _friction - x, -seconds, seconds);
        _currentPunchVelocity = new(x, Math.Max(y - _gravity * seconds, FastestFall), 0);
    }
}

/// <summary>Marks the part of a hint that falls.</summary>
public sealed class FTFallPhysicsElement : Behaviour;
