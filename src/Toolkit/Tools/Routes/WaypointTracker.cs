namespace Varnholt.Tools;

/// <summary>
/// Follows a way along a route of points: feed it the position of something that moves (<see cref="Track"/>), or
/// move along the route by a distance (<see cref="Walk"/>). Both need a route, which <see cref="Reset"/> sets.
/// </summary>
public sealed class WaypointTracker
{
    public TrackedPath? Path { get; private set; }

    public bool IsActive => Path is { IsActive: true };

    public bool IsCompleted => Path is { State: TrackedPath.StateEnum.Completed };

    /// <summary>Starts a new route; with fewer than two points there is none.</summary>
    public void Reset(Vector3[]? points) => Path = points is { Length: >= 2 } ? new TrackedPath(points) : null;

    public void Clear() => Path = null;

    public void Track(Vector3 position) => Route.Track(position);

    public void Walk(float distance) => Route.Walk(distance);

    /// <summary>A place on the route, one unit behind the tracked point, from which to start again.</summary>
    public bool GetRespawnPos(Vector3 currentPosition, out Vector3 position, out Vector3 direction) =>
        Route.GetRespawnPos(currentPosition, out position, out direction);

    TrackedPath Route => Path ?? throw new InvalidOperationException("There is no route to follow.");
}
