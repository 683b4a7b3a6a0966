using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>
/// Chooses where a guest's bubble hangs: above his head, leaning to the left or to the right, or beside it. The best place hides the
/// fewest faces, machines and other bubbles, and does not leave the picture. A bubble moves only to a place that is clearly better, so that
/// it does not flutter when somebody walks by.
/// </summary>
public sealed class BubbleSide : Behaviour
{
    const float SecondsBetweenLooks = 0.3f, SecondsToTurn = 0.15f;
    const float WorseThanHidden = 3;   // what leaves the picture is lost, while a face that is hidden can be guessed
    // Units of the interface.
    const float FaceBelowTail = 92, FaceRadius = 55;
    const float OwnHead = 10;        // a guest whose bubble would hang this near is the one below this bubble

    static readonly List<BubbleSide> _all = [];

    /// <summary>The part that is mirrored about the tail; null for a bubble that stands upright.</summary>
    [Authored] Transform? _leaning;

    /// <summary>Parts that are not mirrored with the bubble, so that they can be read.</summary>
    [Authored] Transform[] _upright = [];

    /// <summary>The way from the tail to the middle of the bubble when it leans to the right.</summary>
    [Authored] Vector2 _middle;

    /// <summary>The way from the tail above the head to the tail beside it, on the right. Without one it only hangs above.</summary>
    [Authored] Vector2 _beside;

    /// <summary>The way from the middle of the bubble to its edge.</summary>
    [Authored] float _radius;

    /// <summary>What is there only while the bubble shows two things, and how much wider it is then.</summary>
    [Authored] Transform? _second;

    /// <inheritdoc cref="_second"/>
    [Authored] float _widerByTwo;

    /// <summary>
    /// How much less the bubble has to hide at another place to move there. A bubble that can be tapped moves only for a whole face.
    /// </summary>
    [Authored] float _clearlyBetter = 15;

    FloatingHint? _hint;
    Place _place = new(1, IsBeside: false);
    float _lowered;   // 0 above the head, 1 beside it
    float _untilLook;
    bool _isNew;   // nobody has seen the bubble yet, so that it need not turn

    readonly record struct Place(int Side, bool IsBeside);

    static BubbleSide() => GameLoop.OnReset(_all.Clear);

    /// <summary>Where the bubble leans: 1 is to the right, -1 to the left.</summary>
    public int Side => _place.Side;

    /// <summary>True when the bubble hangs beside the head, and not above it.</summary>
    public bool IsBeside => _place.IsBeside;

    /// <summary>The nearest place where something round covers no bubble.</summary>
    /// <param name="radius">Units of the interface.</param>
    public static Vector3 FindRoom(Vector3 place, float radius)
    {
        foreach (var bubble in _all)
        {
            var way = (place - bubble.Middle).AsVector2();
            var missing = (bubble._radius + radius) * bubble.Transform.WorldScale.Y - way.Length();
            if (missing <= 0)
                continue;
            var direction = way == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(way);
            place += new Vector3(direction * missing, 0);
        }
        return place;
    }

    /// <summary>True when another bubble lies there, too.</summary>
    public bool IsOverAnotherAt(Vector3 place)
    {
        foreach (var other in _all)
            if (other != this && (place - other.Middle).AsVector2().Length() < other._radius * other.Transform.WorldScale.Y)
                return true;
        return false;
    }

    protected override void OnWake() => _hint = Get<FloatingHint>();

    protected override void OnEnable()
    {
        _all.Add(this);
        _untilLook = 0;
        _isNew = true;
        _place = new(1, IsBeside: false);
        Settle();
    }

    protected override void OnDisable() => _all.Remove(this);

    protected override void OnUpdate()
    {
        if (_leaning == null)
            return;
        _lowered = _lowered.MoveTowards(IsBeside ? 1 : 0, Time.UnscaledDelta / SecondsToTurn);
        Lean(_leaning.LocalScale.X.MoveTowards(Side, 2 * Time.UnscaledDelta / SecondsToTurn));
        _untilLook -= Time.UnscaledDelta;
        if (_untilLook > 0)
            return;
        _untilLook = SecondsBetweenLooks;
        _place = FindPlace();
        if (_isNew)
            Settle();
        _isNew = false;
    }

    Place FindPlace()
    {
        var (best, least) = (_place, CoveredAt(_place) - _clearlyBetter);
        Compare(_place with { Side = -Side });
        if (_beside != Vector2.Zero)
        {
            Compare(_place with { IsBeside = !IsBeside });
            Compare(new(-Side, !IsBeside));
        }
        return best;

        void Compare(Place other)
        {
            var covered = CoveredAt(other);
            if (covered < least)
                (best, least) = (other, covered);
        }
    }

    /// <summary>Puts the bubble into its place at once.</summary>
    void Settle()
    {
        _lowered = IsBeside ? 1 : 0;
        Lean(Side);
    }

    void Lean(float side)
    {
        if (_leaning == null)
            return;
        if (_hint != null)
            _hint.AsideTo = side;
        _leaning.LocalScale = new(side, 1, 1);
        _leaning.LocalPosition = new(_beside.X * side * _lowered, _beside.Y * _lowered, 0);
        foreach (var upright in _upright)
            upright.LocalScale = new(side, 1, 1);
    }

    /// <summary>How much the bubble would hide of what should be seen if it hung there, itself included.</summary>
    float CoveredAt(Place place)
    {
        var unit = Transform.WorldScale.Y;
        var middle = MiddleAt(place);
        var wider = _second is { SceneObject.IsActive: true } ? _widerByTwo * place.Side : 0;
        var covered = OutsideOfPicture();
        foreach (var other in _all)
            if (other != this && other._hint is not { IsReleased: true })
                covered += Overlap(other.Middle, other._radius);
        foreach (var guest in WishBubbleView.All)
            if (guest.IsStill)
                covered += OverlapFace(guest.Transform.Position);
        if (ServentaAgentView.Views.GetValueOrDefault(AgentType.Admin)?.SpeechBubbleView is { } administrator)
            covered += OverlapFace(administrator.Pivot.Position);
        foreach (var equipment in GameSessionContext.Running?.Session?.RestaurantView.Placements ?? [])
            if (equipment is not TableViewPlacement && equipment.ShownView?.Get<BoxCollider>() is { } machine)
                covered += Overlap(NearestOf(machine.Bounds), FaceRadius);
        return covered;

        float OverlapFace(Vector3 overHead)
        {
            var head = PlacementHints.Manager!.WorldToScreen(overHead);
            var isOwn = (head - Transform.Position).AsVector2().Length() <= OwnHead * unit;
            return isOwn ? 0 : Overlap(head - new Vector3(0, FaceBelowTail * unit, 0), FaceRadius);
        }

        float Overlap(Vector3 thing, float radius)
        {
            var way = (thing - middle).AsVector2() / unit;
            way.X -= Math.Clamp(way.X, Math.Min(0, wider), Math.Max(0, wider));
            return Math.Max(0, _radius + radius - way.Length());
        }

        // Finds the place nearest to the bubble where a face would hide behind the machine.
        Vector3 NearestOf(Rect machine)
        {
            var centre = PlacementHints.Manager!.WorldToScreen(new(machine.Center, 0));
            var corner = PlacementHints.Manager.WorldToScreen(new(machine.XMax, machine.YMax, 0));
            var reach = corner - centre - new Vector3(FaceRadius * unit);
            var way = Vector3.Clamp(middle - centre, -Vector3.Max(reach, default), Vector3.Max(reach, default));
            return centre + way;
        }

        float OutsideOfPicture()
        {
            if (PlacementHints.Manager?.UICamera is not { } camera)
                return 0;
            var (left, right) = (camera.ViewportToWorld(Vector3.Zero).X, camera.ViewportToWorld(Vector3.One).X);
            var edge = middle.X + (wider + _radius * place.Side) * unit;
            return Math.Max(0, Math.Max(left - edge, edge - right)) / unit * WorseThanHidden;
        }
    }

    Vector3 Middle => MiddleAt(_place);

    Vector3 MiddleAt(Place place)
    {
        var scale = Transform.WorldScale.Y;
        var aside = _hint == null ? 0 : _hint.MovedAside * (place.Side - _hint.AsideTo);
        var middle = place.IsBeside ? _middle + _beside : _middle;
        return Transform.Position + new Vector3(middle.X * place.Side * scale + aside, middle.Y * scale, 0);
    }
}
