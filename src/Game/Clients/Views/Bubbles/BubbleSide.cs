using Engine;
using Game.Equipment;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>
/// Lets a bubble lean to the side where it hides less of other bubbles and of the faces of guests who stand or sit still. It turns only
/// when that is clearly better, so that bubbles do not flutter when somebody walks by.
/// </summary>
public sealed class BubbleSide : Behaviour
{
    const float SecondsBetweenLooks = 0.3f, SecondsToTurn = 0.15f;
    // Units of the interface.
    const float FaceBelowTail = 70, FaceRadius = 55;
    const float OwnHead = 10;        // a guest whose bubble would hang this near is the one below this bubble
    const float ClearlyBetter = 25;

    static readonly List<BubbleSide> _all = [];

    /// <summary>The part that is mirrored about the tail; null for a bubble that stands upright.</summary>
    [Authored] Transform? _leaning;

    /// <summary>Parts that are not mirrored with the bubble, so that they can be read.</summary>
    [Authored] Transform[] _upright = [];

    /// <summary>The way from the tail to the middle of the bubble when it leans to the right.</summary>
    [Authored] Vector2 _middle;

    /// <summary>The way from the middle of the bubble to its edge.</summary>
    [Authored] float _radius;

    float _untilLook;

    static BubbleSide() => GameLoop.OnReset(_all.Clear);

    /// <summary>Where the bubble leans: 1 is to the right, -1 to the left.</summary>
    public int Side { get; private set; } = 1;

    /// <summary>The nearest place where something round covers no bubble.</summary>
    /// <param name="radius">Units of the interface.</param>
    public static Vector3 FindRoom(Vector3 place, float radius)
    {
        foreach (var bubble in _all)
        {
            var way = (place - bubble.MiddleOn(bubble.Side)).AsVector2();
            var missing = (bubble._radius + radius) * bubble.Transform.WorldScale.Y - way.Length();
            if (missing <= 0)
                continue;
            var direction = way == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(way);
            place += new Vector3(direction * missing, 0);
        }
        return place;
    }

    protected override void OnEnable()
    {
        _all.Add(this);
        _untilLook = 0;
        Side = 1;
        Lean(Side);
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

    /// <summary>How much the bubble would hide of what should be seen if it leant to this side.</summary>
    float CoveredOn(int side)
    {
        var unit = Transform.WorldScale.Y;
        var middle = MiddleOn(side);
        var covered = 0f;
        foreach (var other in _all)
            if (other != this)
                covered += Overlap(other.MiddleOn(other.Side), other._radius);
        foreach (var guest in WishBubbleView.All)
        {
            if (!guest.IsStill)
                continue;
            var head = PlacementHints.Manager!.WorldToScreen(guest.Transform.Position);
            if ((head - Transform.Position).AsVector2().Length() > OwnHead * unit)
                covered += Overlap(head - new Vector3(0, FaceBelowTail * unit, 0), FaceRadius);
        }
        return covered;

        float Overlap(Vector3 place, float radius) =>
            Math.Max(0, _radius + radius - (middle - place).AsVector2().Length() / unit);
    }

    Vector3 MiddleOn(int side) => Transform.Position + new Vector3(_middle.X * side, _middle.Y, 0) * Transform.WorldScale.Y;
}
