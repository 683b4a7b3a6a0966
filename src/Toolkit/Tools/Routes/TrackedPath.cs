namespace Varnholt.Tools;

/// <summary>
/// Follows a route with a point on it that keeps level with a moving position. The position joins the route where it
/// crosses the start of the present segment, may cut corners, and loses the route when it strays too far.
/// </summary>
public sealed class TrackedPath
{
    /// <summary>How far beside a segment a position still counts as on it.</summary>
    const float SIDE_BIAS = 35;

    /// <summary>The longest leap along the route.</summary>
    const float FROGJUMP_BIAS = 100;

    const float SmallestNormal = 1.17549435e-38f;
    const float NoLength = 1e-5f;

    public enum StateEnum
    {
        Inactive = 0,
        WaitingForAttach = 1,
        Attached = 2,
        Completed = 3,
    }

    readonly Vector3[] _points;

    // Along the present segment; negative behind its start.
    float _prevProjectMag = -1;

    internal TrackedPath(Vector3[] points)
    {
        _points = points;
        TrackedPoint = points[0];
    }

    public StateEnum State { get; private set; } = StateEnum.WaitingForAttach;

    public Vector3 TrackedPoint { get; set; }

    /// <summary>The point at which the present segment starts.</summary>
    public int TrackedIndex { get; set; }

    /// <summary>The distance from the start of the segment to the tracked point.</summary>
    public float TrackedSegmentDist { get; set; }

    internal bool IsActive => State is StateEnum.WaitingForAttach or StateEnum.Attached;

    internal void Track(Vector3 position)
    {
        if (!IsActive)
            return;

        var start = _points[TrackedIndex];
        var segment = _points[TrackedIndex + 1] - start;
        var projection = Project(position - start, segment);
        float ahead = Vector3.Dot(segment, projection);
        float along = projection.Length();
        float beside = Vector3.Distance(start + projection, position);

        if (State == StateEnum.WaitingForAttach && ahead > 0 && beside < SIDE_BIAS
            && _prevProjectMag < TrackedSegmentDist && TrackedSegmentDist < along)
        {
            State = StateEnum.Attached;
        }

        if (State == StateEnum.Attached && !ValidatedCut(position))
        {
            if (beside > 2 * SIDE_BIAS || along - TrackedSegmentDist > FROGJUMP_BIAS)
                State = StateEnum.WaitingForAttach;
            else if (along >= TrackedSegmentDist && ahead >= 0 && beside <= SIDE_BIAS)
                MoveTo(start + projection, along, segment.Length());
        }

        _prevProjectMag = ahead < 0 ? -along : along;
    }

    internal void Walk(float distance)
    {
        if (!IsActive)
            return;

        if (State == StateEnum.WaitingForAttach)
        {
            TrackedIndex = 0;
            TrackedSegmentDist = 0;
            State = StateEnum.Attached;
        }

        int last = _points.Length - 1;
        while (distance > 0 && TrackedIndex < last)
        {
            var start = _points[TrackedIndex];
            var end = _points[TrackedIndex + 1];
            float length = Vector3.Distance(start, end);
            float along = distance + TrackedSegmentDist;
            if (along < length)
            {
                TrackedSegmentDist = along;
                TrackedPoint = Vector3.Lerp(start, end, along / length);
                break;
            }
            distance -= length - TrackedSegmentDist;
            TrackedIndex++;
            TrackedSegmentDist = 0;
            TrackedPoint = end;
        }
        _prevProjectMag = 0;

        if (TrackedIndex >= last)
        {
            TrackedPoint = _points[last];
            State = StateEnum.Completed;
        }
    }

    internal bool GetRespawnPos(Vector3 currentPosition, out Vector3 position, out Vector3 direction)
    {
        position = Vector3.Zero;
        direction = Vector3.One;
        if (!IsActive || !(Vector3.DistanceSquared(TrackedPoint, currentPosition) < float.MaxValue))
            return false;

        var segment = _points[TrackedIndex + 1] - _points[TrackedIndex];
        float length = segment.Length();
        direction = length > NoLength ? segment / length : Vector3.Zero;
        position = TrackedPoint - direction;
        return true;
    }

    void MoveTo(Vector3 point, float along, float segmentLength)
    {
        TrackedSegmentDist = along;
        TrackedPoint = point;
        if (along <= segmentLength)
            return;

        const float nearSquared = 0.1f;   // points this close together count as one
        int last = _points.Length - 1;
        TrackedSegmentDist = 0;
        TrackedIndex++;
        while (TrackedIndex < last && Vector3.DistanceSquared(_points[TrackedIndex], _points[TrackedIndex + 1]) < nearSquared)
            TrackedIndex++;
        if (TrackedIndex == last)
            State = StateEnum.Completed;
    }

    /// <summary>Moves on to a later segment when the position has taken a short cut to it.</summary>
    bool ValidatedCut(Vector3 position)
    {
        var start = _points[TrackedIndex];
        float reached = Vector3.Distance(start, position);
        for (int i = TrackedIndex + 1; i < _points.Length - 1; i++)
        {
            var later = _points[i];
            var segment = _points[i + 1] - later;
            var projection = Project(position - later, segment);
            float along = projection.Length();
            float gap = Vector3.Distance(later, start);
            if (Vector3.Dot(segment, projection) > 0
                && reached > gap && reached < FROGJUMP_BIAS && reached < 4 * along
                && Vector3.Distance(later + projection, position) < SIDE_BIAS)
            {
                TrackedIndex = i;
                TrackedSegmentDist = along;
                TrackedPoint = later + projection;
                return true;
            }
            if (gap >= SIDE_BIAS)
                return false;
        }
        return false;
    }

    static Vector3 Project(Vector3 vector, Vector3 onto)
    {
        float square = onto.LengthSquared();
        return square < SmallestNormal ? Vector3.Zero : onto * (Vector3.Dot(vector, onto) / square);
    }
}
