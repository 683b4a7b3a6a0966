using System.Runtime.InteropServices;

namespace Engine;

/// <summary>All areas and bodies of the world. Notices with every fixed step who came into what.</summary>
static class Colliders
{
    readonly record struct Pair(Collider Carried, Collider Other);

    /// <summary>The place of an area in this step, found once for each, since all are compared with all.</summary>
    readonly record struct Placed(Collider Area, KinematicBody? Body, Rect Bounds, bool HasMoved);

    static readonly List<Collider> _areas = [];
    static readonly List<KinematicBody> _bodies = [];
    static readonly List<Pair> _touching = [];
    static readonly List<Placed> _placed = [];

    static Colliders() => GameLoop.OnReset(static () =>
    {
        _areas.Clear();
        _bodies.Clear();
        _touching.Clear();
    });

    public static IReadOnlyList<Collider> Areas => _areas;

    public static void Add(Collider area) => _areas.Add(area);

    /// <summary>A number that grows when a body comes or goes.</summary>
    public static int BodyChanges { get; private set; }

    public static void Add(KinematicBody body)
    {
        _bodies.Add(body);
        BodyChanges++;
    }

    public static void Remove(KinematicBody body)
    {
        _bodies.Remove(body);
        BodyChanges++;
    }

    public static void Remove(Collider area)
    {
        _areas.Remove(area);
        for (var i = _touching.Count - 1; i >= 0; i--)
            if (i < _touching.Count && (_touching[i].Carried == area || _touching[i].Other == area))
                Part(i);
    }

    /// <summary>Moves bodies to where they were sent, and tells comings and goings. Called with every fixed step.</summary>
    public static void Update()
    {
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].Step();
        foreach (var area in _areas)
            if (!area.IsOnlyTouched)
                _placed.Add(new(area, area.Body, area.Place(), area.HasMoved));
        // Between two that stand still nothing changes; guests who wait in line touch each other for minutes.
        for (var i = _touching.Count - 1; i >= 0; i--)
        {
            if (i >= _touching.Count)
                continue;   // who heard of a parting has ended others
            var pair = _touching[i];
            var hasMoved = pair.Carried.HasMoved || pair.Other.HasMoved;
            if (hasMoved && !pair.Carried.Overlaps(pair.Other))
                Part(i);
        }
        var placed = CollectionsMarshal.AsSpan(_placed);
        foreach (ref readonly var carried in placed)
        {
            if (carried.Body == null)
                continue;
            foreach (ref readonly var other in placed)
            {
                if (!carried.HasMoved && !other.HasMoved)
                    continue;
                if (carried.Bounds.Overlaps(other.Bounds) && !ReferenceEquals(other.Body, carried.Body))
                    Meet(carried.Area, other.Area);
            }
        }
        _placed.Clear();
    }

    /// <summary>Draws bodies on their way between two fixed steps. Called every frame, after its steps.</summary>
    public static void ShowBodies()
    {
        var phase = (float)Math.Clamp((Time.Now - Time.FixedNow) / Time.FixedStep, 0, 1);
        for (var i = 0; i < _bodies.Count; i++)
            _bodies[i].Show(phase);
    }

    /// <summary>Notes that two areas touch. Their bounds overlap, but their shapes may not.</summary>
    static void Meet(Collider carried, Collider other)
    {
        var pair = new Pair(carried, other);
        if (AreTouching(pair) || !Shapes.Overlap(carried, other))
            return;
        // Who heard of an earlier meeting may have switched one of the two off.
        if (!carried.IsActiveAndEnabled || !other.IsActiveAndEnabled)
            return;
        _touching.Add(pair);
        Tell(pair, static (a, b) => a.RaiseEntered(b));
    }

    static bool AreTouching(Pair asked)
    {
        foreach (ref readonly var pair in CollectionsMarshal.AsSpan(_touching))
            if (ReferenceEquals(pair.Carried, asked.Carried) && ReferenceEquals(pair.Other, asked.Other))
                return true;
        return false;
    }

    static void Part(int index)
    {
        var pair = _touching[index];
        _touching.RemoveAt(index);
        Tell(pair, static (a, b) => a.RaiseLeft(b));
    }

    /// <summary>
    /// Tells the carried side of a pair. Two bodies make two pairs, so each side is told by the pair in which it is carried.
    /// </summary>
    static void Tell(Pair pair, Action<Collider, Collider> tell)
    {
        try
        {
            tell(pair.Carried, pair.Other);
            if (pair.Other.Body == null)
                tell(pair.Other, pair.Carried);
        }
        catch (Exception e)
        {
            Log.Exception(e, pair.Carried);
        }
    }
}
