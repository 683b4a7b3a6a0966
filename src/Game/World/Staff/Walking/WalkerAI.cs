using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Lets somebody walk along the ways of the restaurant, in the time of the level: when that stands still, so does he. Until a new way
/// has been found he goes on along the old one.
/// </summary>
public sealed class WalkerAI : Behaviour
{
    const float NoLength = 0.00001f;

    public bool CanMove = true;

    /// <summary>The speed of the walker, in units a second.</summary>
    public float MaxSpeed = 3;

    public ProjectionPlaneAxes ProjectionPlane;

    readonly List<SpeedModifierArea> _speedAreas = [];   // those in which he stands
    KinematicBody _body = null!;
    PathRequester _pathRequester = null!;
    NavigationPath? _path;
    Vector3 _position, _destination;
    double _lastModelTime = double.MaxValue;
    int _waypointIndex;   // the point of the way to which he walks
    bool _pathPending;

    public event Action? OnDestinationReached;

    /// <summary>The body that carries the walker, and meets the areas of the floor.</summary>
    public KinematicBody Body => _body;

    /// <summary>How fast and where the walker went in the last step, in units a second.</summary>
    public Vector3 Velocity { get; private set; }

    public NavigationPath? Path => _path;

    public bool ReachedDestination => _path == null && !_pathPending;

    public float DistanceToMove => _path is { Points: [.., var last] } ? Vector3.Distance(_position, last) : 0;

    public bool IsPaused => CoreHub.TimeTools.IsModelPaused;

    public void SetDestination(Vector3 position)
    {
        _destination = position;
        _pathRequester.Request(_position, position);
        _pathPending = true;
    }

    /// <summary>Puts the walker somewhere at once. If he was on a way, he goes on from there.</summary>
    public void TeleportTo(Vector3 position)
    {
        Velocity = Vector3.Zero;
        _position = position;
        _body.Position = position;
    }

    /// <param name="arrive">True when the walker jumps to the end of his way, if he was on one.</param>
    public void Stop(bool arrive)
    {
        var wasWalking = !ReachedDestination;
        _pathRequester.Cancel();
        _pathPending = false;
        _path = null;
        Velocity = Vector3.Zero;
        if (!wasWalking || !arrive)
            return;
        MoveTo(_destination);
        OnDestinationReached?.Invoke();
    }

    protected override void OnWake()
    {
        _body = Get<KinematicBody>() ?? SceneObject.Add<KinematicBody>();
        _pathRequester = Get<PathRequester>() ?? SceneObject.Add<PathRequester>();
        _pathRequester.Completed += OnPathComplete;
        if (GetInChildren<Collider>() is not { } feet)
            return;
        feet.Entered += other =>
        {
            if (other.Get<SpeedModifierArea>() is { } area)
                _speedAreas.Add(area);
        };
        feet.Left += other =>
        {
            if (other.Get<SpeedModifierArea>() is { } area)
                _speedAreas.Remove(area);
        };
    }

    protected override void OnDestroy()
    {
        if (_pathRequester != null)
            _pathRequester.Completed -= OnPathComplete;
    }

    protected override void OnEnable()
    {
        _position = _body.Position;
        _speedAreas.Clear();
    }

    protected override void OnFixedUpdate()
    {
        var now = CoreHub.TimeTools.ModelTime;
        Step((float)Math.Max(0, now - _lastModelTime));
        _lastModelTime = now;
    }

    void Step(float seconds)
    {
        if (!CanMove || _path == null || seconds <= 0 || IsPaused || MaxSpeed <= 0)
        {
            Velocity = Vector3.Zero;
            return;
        }
        var factor = _speedAreas.Count > 0 ? _speedAreas[0].Factor : 1;
        var left = factor * MaxSpeed * seconds;   // how far he still comes in this step
        var point = _position;
        var points = _path.Points;
        for (; _waypointIndex < points.Count; _waypointIndex++)
        {
            var next = points[_waypointIndex];
            var way = next - point;
            var distance = Measure(way);
            if (left < distance)
            {
                Velocity = way.Length() > NoLength ? Vector3.Normalize(way) * MaxSpeed : Vector3.Zero;
                MoveTo(point + way * (left / distance));
                return;
            }
            point = next;
            left -= distance;
        }
        MoveTo(point);
        Velocity = Vector3.Zero;
        _path = null;
        OnDestinationReached?.Invoke();
    }

    void MoveTo(Vector3 position)
    {
        _position = position;
        _body.MoveTo(position);
    }

    float Measure(Vector3 way)
    {
        var flat = ProjectionPlane switch
        {
            ProjectionPlaneAxes.XY => new Vector2(way.X, way.Y),
            ProjectionPlaneAxes.XZ => new Vector2(way.X, way.Z),
            ProjectionPlaneAxes.YZ => new Vector2(way.Y, way.Z),
            _ => throw new ArgumentOutOfRangeException(nameof(ProjectionPlane)),
        };
        return flat.Length();
    }

    void OnPathComplete(NavigationPath path)
    {
        _pathPending = false;
        if (path.HasError)
        {
            Prod.LogWarning($"{Name}: {path.Error}", this);
            return;
        }
        _path = path;
        _waypointIndex = ClosestWaypointIndex(path.Points);
        if (_waypointIndex < path.Points.Count)
            MoveTo(WithDepthOf(path.Points[_waypointIndex]));
    }

    /// <summary>The place of the walker, moved to the depth of a point along the axis that is not measured.</summary>
    Vector3 WithDepthOf(Vector3 point) => ProjectionPlane switch
    {
        ProjectionPlaneAxes.XY => _position with { Z = point.Z },
        ProjectionPlaneAxes.XZ => _position with { Y = point.Y },
        _ => _position with { X = point.X },
    };

    /// <summary>Finds the end of the nearest piece of a way. When several are equally near, the last one counts.</summary>
    int ClosestWaypointIndex(IReadOnlyList<Vector3> points)
    {
        if (points.Count == 0)
            return 0;
        var nearest = 0;
        var least = (points[0] - _position).LengthSquared();
        for (var i = 1; i < points.Count; i++)
        {
            var distance = SqrDistanceToSegment(_position, points[i - 1], points[i]);
            if (distance > least)
                continue;
            nearest = i;
            least = distance;
        }
        return nearest;
    }

    static float SqrDistanceToSegment(Vector3 p, Vector3 a, Vector3 b)
    {
        var way = b - a;
        var length = way.LengthSquared();
        var along = length > 0 ? Math.Clamp(Vector3.Dot(p - a, way) / length, 0, 1) : 0;
        return (p - a - way * along).LengthSquared();
    }
}
