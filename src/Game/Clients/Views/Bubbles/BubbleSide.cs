using Engine;
using Game.Equipment;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>
/// Lets a bubble lean to the side where it hides least: no other bubble, and no face of a guest who stands or sits still. It turns only when
/// that is clearly better, so that bubbles do not flutter when somebody walks by.
/// </summary>
public sealed class BubbleSide : Behaviour
{
    const float SecondsBetweenLooks = 0.3f, SecondsToTurn = 0.15f;
    const float FaceBelowTail = 70, FaceRadius = 55;   // units of the interface
    const float OwnHead = 10, ClearlyBetter = 25;

    static readonly List<BubbleSide> _all = [];

    /// <summary>Turns about the tail. None for a bubble that stands upright.</summary>
    [Authored] Transform? _leaning;

    /// <summary>What can still be read when the bubble leans to the left.</summary>
    [Authored] Transform[] _upright = [];

    /// <summary>From the tail to the middle of the bubble, and from there to its edge.</summary>
    [Authored] Vector2 _middle;
    [Authored] float _radius;

    float _untilLook;

    static BubbleSide() => GameLoop.OnReset(_all.Clear);

    /// <summary>1 leans to the right, -1 to the left.</summary>
    public int Side { get; private set; } = 1;

    /// <summary>The nearest place where something round covers no bubble.</summary>
    /// <param name="radius">Units of the interface.</param>
    public static Vector3 FindRoom(Vector3 place, float radius)
    {
        foreach (var bubble in _all)
        {
            var way = (place - bubble.MiddleOn(bubble.Side)).AsVector2();
            var missing = (bubble._radius + radius) * bubble.Transform.WorldScale.Y - way.Length();
            if (missing > 0)
                place += new Vector3(way == Vector2.Zero ? Vector2.UnitY * missing : Vector2.Normalize(way) * missing, 0);
        }
        return place;
    }

    protected override void OnEnable()
    {
        _all.Add(this);
        _untilLook = 0;
        Lean(Side = 1);
    }

    protected override void OnDisable() => _all.Remove(this);

    protected override void OnUpdate()
    {
        if (_leaning == null)
            return;
        Lean(_leaning.LocalScale.X.MoveTowards(Side, 2 * Time.UnscaledDelta / SecondsToTurn));
        _untilLook -= Time.UnscaledDelta;
        if (_untilLook > 0)
            return;
        _untilLook = SecondsBetweenLooks;
        if (CoveredOn(Side) > CoveredOn(-Side) + ClearlyBetter)
            Side = -Side;
    }

    void Lean(float side)
    {
        if (_leaning == null)
            return;
        _leaning.LocalScale = new(side, 1, 1);
        foreach (var upright in _upright)
            upright.LocalScale = new(side, 1, 1);
    }

    /// <summary>How deep it would reach into what should be seen.</summary>
    float CoveredOn(int side)
    {
        var unit = Transform.WorldScale.Y;
        var middle = MiddleOn(side);
        var covered = 0f;
        foreach (var other in _all)
            if (other != this)
                covered += Overlap(other.MiddleOn(other.Side), other._radius);
        foreach (var guest in WishBubbleView.All)
            if (guest.IsStill && PlacementHints.Manager!.WorldToScreen(guest.Transform.Position) is var head && (head - Transform.Position).AsVector2().Length() > OwnHead * unit)
                covered += Overlap(head - new Vector3(0, FaceBelowTail * unit, 0), FaceRadius);
        return covered;

        float Overlap(Vector3 place, float radius) => Math.Max(0, _radius + radius - (middle - place).AsVector2().Length() / unit);
    }

    Vector3 MiddleOn(int side) => Transform.Position + new Vector3(_middle.X * side, _middle.Y, 0) * Transform.WorldScale.Y;
}
