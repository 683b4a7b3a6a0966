namespace Engine;

/// <summary>
/// A flat area of the world that can be touched, and that notices bodies coming and going. Areas never push anything.
/// </summary>
public abstract class Collider : Behaviour
{
    [Authored] Vector2 _offset;
    [Authored] bool _isOnlyTouched;

    KinematicBody? _body;
    int _bodiesWhenFound = -1;
    Rect? _placed;

    /// <summary>The middle of the area, relative to the object.</summary>
    public Vector2 Offset { get => _offset; set => _offset = value; }

    /// <summary>Whether the area is there for taps alone: no body comes into it, and the one above does not carry it.</summary>
    public bool IsOnlyTouched { get => _isOnlyTouched; set => _isOnlyTouched = value; }

    /// <summary>Called when a body's area came into this one, or this one is a body's and came into another.</summary>
    public event Action<Collider>? Entered;

    /// <summary>Called when that area left, or one of the two was switched off or destroyed.</summary>
    public event Action<Collider>? Left;

    /// <summary>The body that carries this area, on the same object or above it.</summary>
    public KinematicBody? Body
    {
        get
        {
            // Asked in every step, and bodies hardly ever come or go.
            if (_bodiesWhenFound != Colliders.BodyChanges)
            {
                _body = GetInParents<KinematicBody>(true);
                _bodiesWhenFound = Colliders.BodyChanges;
            }
            return _body;
        }
    }

    /// <summary>The point in the world around which the area lies.</summary>
    public Vector3 Center => Transform.ToWorldPoint(new(_offset, 0));

    /// <summary>Whether a point of the world's plane lies inside.</summary>
    public bool Contains(Vector2 point)
    {
        // Along the plane of the object; its depth plays no part.
        var local = Transform.ToLocalPoint(new(point, Transform.Position.Z));
        return ContainsLocal(new Vector2(local.X, local.Y) - _offset);
    }

    /// <summary>Whether the area is not where it was in the last step, or was not there at all.</summary>
    internal bool HasMoved { get; private set; }

    internal Rect Place()
    {
        var bounds = Bounds;
        HasMoved = _placed != bounds;
        _placed = bounds;
        return bounds;
    }

    /// <summary>Whether two areas lie over each other. Both must have been placed in this step.</summary>
    internal bool Overlaps(Collider other) =>
        _placed is { } here && other._placed is { } there && here.Overlaps(there) && Shapes.Overlap(this, other);

    /// <summary>The upright rectangle of the world that just holds the area.</summary>
    public abstract Rect Bounds { get; }

    private protected abstract bool ContainsLocal(Vector2 fromCenter);

    protected internal override void OnEnable()
    {
        _placed = null;
        Colliders.Add(this);
    }

    protected internal override void OnDisable() => Colliders.Remove(this);

    protected internal override void OnParentChanged() => _bodiesWhenFound = -1;

    internal void RaiseEntered(Collider other) => Entered?.Invoke(other);

    internal void RaiseLeft(Collider other) => Left?.Invoke(other);
}

public sealed class BoxCollider : Collider
{
    [Authored] Vector2 _size = Vector2.One;

    public Vector2 Size { get => _size; set => _size = value; }

    public override Rect Bounds
    {
        get
        {
            var (center, reach) = Transform.ToWorldBounds(Rect.FromCorners(Offset - _size / 2, Offset + _size / 2));
            return new(center.X - reach.X, center.Y - reach.Y, reach.X * 2, reach.Y * 2);
        }
    }

    /// <summary>The corners in the world, one after the other around the box.</summary>
    internal void GetCorners(Span<Vector2> corners)
    {
        var half = _size / 2;
        for (var i = 0; i < 4; i++)
        {
            var p = Transform.ToWorldPoint(new(Offset.X + (i is 0 or 3 ? -half.X : half.X), Offset.Y + (i < 2 ? -half.Y : half.Y), 0));
            corners[i] = new(p.X, p.Y);
        }
    }

    private protected override bool ContainsLocal(Vector2 p) => MathF.Abs(p.X) <= _size.X / 2 && MathF.Abs(p.Y) <= _size.Y / 2;
}

public sealed class CircleCollider : Collider
{
    [Authored] float _radius = 0.5f;

    public float Radius { get => _radius; set => _radius = value; }

    /// <summary>The radius in the world. A circle stays round: the larger scale counts.</summary>
    internal float WorldRadius
    {
        get
        {
            var scale = Vector3.Abs(Transform.WorldScale);
            return _radius * MathF.Max(scale.X, scale.Y);
        }
    }

    public override Rect Bounds
    {
        get
        {
            var (center, radius) = (Center, WorldRadius);
            return new(center.X - radius, center.Y - radius, radius * 2, radius * 2);
        }
    }

    private protected override bool ContainsLocal(Vector2 p) => p.LengthSquared() <= _radius * _radius;
}

static class Shapes
{
    public static bool Overlap(Collider a, Collider b) => (a, b) switch
    {
        (CircleCollider x, CircleCollider y) => Distance(x.Center, y.Center) <= x.WorldRadius + y.WorldRadius,
        (CircleCollider x, BoxCollider y) => Overlap(x, y),
        (BoxCollider x, CircleCollider y) => Overlap(y, x),
        (BoxCollider x, BoxCollider y) => Overlap(x, y),
        _ => false,
    };

    static float Distance(Vector3 a, Vector3 b) => new Vector2(a.X - b.X, a.Y - b.Y).Length();

    static bool Overlap(CircleCollider circle, BoxCollider box)
    {
        var center = new Vector2(circle.Center.X, circle.Center.Y);
        if (box.Contains(center))
            return true;
        Span<Vector2> corners = stackalloc Vector2[4];
        box.GetCorners(corners);
        for (var i = 0; i < 4; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % 4]);
            var edge = to - from;
            var along = edge == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(center - from, edge) / edge.LengthSquared(), 0, 1);
            if (Vector2.Distance(center, from + edge * along) <= circle.WorldRadius)
                return true;
        }
        return false;
    }

    /// <summary>Two boxes are apart when some side of either has all of the other beyond it.</summary>
    static bool Overlap(BoxCollider a, BoxCollider b)
    {
        Span<Vector2> cornersA = stackalloc Vector2[4], cornersB = stackalloc Vector2[4];
        a.GetCorners(cornersA);
        b.GetCorners(cornersB);
        return !IsApart(cornersA, cornersB) && !IsApart(cornersB, cornersA);
    }

    static bool IsApart(Span<Vector2> box, Span<Vector2> other)
    {
        for (var i = 0; i < 2; i++)
        {
            var side = box[i + 1] - box[i];
            var (minA, maxA) = Extent(box, side);
            var (minB, maxB) = Extent(other, side);
            if (maxA < minB || maxB < minA)
                return true;
        }
        return false;
    }

    static (float Min, float Max) Extent(Span<Vector2> box, Vector2 axis)
    {
        var (min, max) = (float.MaxValue, float.MinValue);
        foreach (var corner in box)
            (min, max) = (MathF.Min(min, Vector2.Dot(corner, axis)), MathF.Max(max, Vector2.Dot(corner, axis)));
        return (min, max);
    }
}
