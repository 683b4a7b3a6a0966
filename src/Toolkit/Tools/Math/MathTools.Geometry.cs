using Engine;

namespace Varnholt.Tools;

// Rays, cells and cameras. A ray is an origin and a direction; a distance along it counts in lengths of the direction.
public static partial class MathTools
{
    public static Vector2Int WorldPointToCell(Vector2 point, Vector2 cellSize) =>
        new((point.X / cellSize.X).FloorToInt(), (point.Y / cellSize.Y).FloorToInt());

    public static Vector2 GetCellCenterPosition(Vector2Int intPosition, Vector2 cellSize) =>
        cellSize * intPosition + cellSize * 0.5f;

    /// <summary>Whether the value lies between two borders in any order. Only borders that nearly coincide are tolerant.</summary>
    public static bool IsPointInside(float border1, float border2, float testValue, float eps = 0.001f)
    {
        float low = MathF.Min(border1, border2);
        float high = MathF.Max(border1, border2);
        return high - low <= eps ? MathF.Abs(low - testValue) <= eps : low <= testValue && testValue <= high;
    }

    /// <summary>Visits the unit cells from one point to another, each with the step that led to it, until the job says true.</summary>
    public static void GridCellTraverseAlongLine(
        Vector2 from, Vector2 to, Func<Vector2, Vector2Int> point2cellConverter, Func<Vector2Int, Vector2Int, bool> cellJob)
    {
        var cell = point2cellConverter(from);
        if (cellJob(cell, default))
            return;

        var way = (point2cellConverter(to) - cell).Abs();
        var distance = Vector2.Abs(to - from);
        var (stepX, toNextX) = FirstBorder(from.X, to.X, cell.X, distance.Y);
        var (stepY, toNextY) = FirstBorder(from.Y, to.Y, cell.Y, distance.X);

        float error = toNextX - toNextY;
        for (int left = way.X + way.Y; left > 0; left--)
        {
            bool isUpright = error > 0;
            var step = isUpright ? new Vector2Int(0, stepY) : new Vector2Int(stepX, 0);
            error += isUpright ? -distance.X : distance.Y;
            cell += step;
            if (cellJob(cell, step))
                return;
        }
    }

    /// <summary>The point where a ray from the origin meets a segment; nothing when it misses or runs along it.</summary>
    public static Vector2? ZeroOriginRayToSegmentIntersection2D(Vector2 rayDirection, Vector2 point1, Vector2 point2)
    {
        var normal = new Vector2(point2.Y - point1.Y, point1.X - point2.X);
        float determinant = Vector2.Dot(rayDirection, normal);
        if (IsZero(determinant))
            return null;

        var point = rayDirection * Vector2.Dot(point1, normal) * (1 / determinant);
        bool isOnSegment = IsPointInside(point1.X, point2.X, point.X) && IsPointInside(point1.Y, point2.Y, point.Y);
        return isOnSegment && Vector2.Dot(rayDirection, point) >= 0 ? point : null;
    }

    /// <summary>How far to go from the point to reach the plane; 0 when the direction does not go with the plane's normal.</summary>
    public static float DistanceToPlaneAlongDirection(Vector3 point, Plane plane, Vector3 direction)
    {
        float rise = Vector3.Dot(plane.Normal, direction);
        return rise <= Epsilon ? 0 : -Plane.DotCoordinate(plane, point) / rise;
    }

    public static Vector3 ProjectPointToPlaneAlongDirection(Vector3 point, Plane plane, Vector3 direction) =>
        point + direction * DistanceToPlaneAlongDirection(point, plane, direction);

    /// <summary>Narrows the stretch of a ray that may lie in a box by the box's extent along one axis.</summary>
    public static void RayAABBAxisTest(float aabbMax, float aabbMin, float rayOrigin, float rayDirection, ref float min, ref float max)
    {
        if (IsZero(rayDirection))
        {
            if (rayOrigin < aabbMin || rayOrigin > aabbMax)
                (min, max) = (float.MaxValue, float.MinValue);
            return;
        }
        float first = (aabbMin - rayOrigin) * (1 / rayDirection);
        float second = (aabbMax - rayOrigin) * (1 / rayDirection);
        min = MathF.Max(min, MathF.Min(first, second));
        max = MathF.Min(max, MathF.Max(first, second));
    }

    /// <param name="distance">Where the ray enters the box, below 0 when it begins inside.</param>
    public static bool GetRayAABBIntersectionResults(float min, float max, out float distance)
    {
        bool isHit = min <= max && max >= 0;
        distance = isHit ? min : max;
        return isHit;
    }

    public static bool RayAABBIntersection(Vector3 rayOrigin, Vector3 rayDirection, Vector3 aabbMax, Vector3 aabbMin, out float distance)
    {
        float min = float.MinValue, max = float.MaxValue;
        RayAABBAxisTest(aabbMax.X, aabbMin.X, rayOrigin.X, rayDirection.X, ref min, ref max);
        RayAABBAxisTest(aabbMax.Y, aabbMin.Y, rayOrigin.Y, rayDirection.Y, ref min, ref max);
        RayAABBAxisTest(aabbMax.Z, aabbMin.Z, rayOrigin.Z, rayDirection.Z, ref min, ref max);
        return GetRayAABBIntersectionResults(min, max, out distance);
    }

    /// <summary>Whether a ray meets an upright box without top and bottom, and where.</summary>
    public static bool RayAABBIntersectionXZ(Vector3 rayOrigin, Vector3 rayDirection, Vector3 aabbMax, Vector3 aabbMin, out float distance)
    {
        float min = float.MinValue, max = float.MaxValue;
        RayAABBAxisTest(aabbMax.X, aabbMin.X, rayOrigin.X, rayDirection.X, ref min, ref max);
        RayAABBAxisTest(aabbMax.Z, aabbMin.Z, rayOrigin.Z, rayDirection.Z, ref min, ref max);
        return GetRayAABBIntersectionResults(min, max, out distance);
    }

    public static void TransformRayToLocal(ref Vector3 rayOrigin, ref Vector3 rayDirection, Matrix4x4 worldToLocalMatrix)
    {
        rayOrigin = Vector3.Transform(rayOrigin, worldToLocalMatrix);
        rayDirection = Vector3.TransformNormal(rayDirection, worldToLocalMatrix);
    }

    /// <summary>Whether a ray meets a box in any position, which is given by its half size around its own origin, and where.</summary>
    public static bool RayOBBIntersection(
        Vector3 rayOrigin, Vector3 rayDirection, Vector3 extents, Matrix4x4 obbWorldToLocalMatrix, out float distance)
    {
        TransformRayToLocal(ref rayOrigin, ref rayDirection, obbWorldToLocalMatrix);
        return RayAABBIntersection(rayOrigin, rayDirection, extents, -extents, out distance);
    }

    public static bool RayOBBIntersection(
        Vector3 rayOrigin, Vector3 rayDirection, Vector3 obbMax, Vector3 obbMin, Matrix4x4 obbWorldToLocalMatrix, out float distance) =>
        RayOBBIntersection(rayOrigin, rayDirection, (obbMax - obbMin) * 0.5f, obbWorldToLocalMatrix, out distance);

    /// <summary>Whether a ray meets a box in any position that has no top and no bottom, and where.</summary>
    public static bool RayOBBIntersectionXZ(
        Vector3 rayOrigin, Vector3 rayDirection, Vector3 extents, Matrix4x4 obbWorldToLocalMatrix, out float distance)
    {
        TransformRayToLocal(ref rayOrigin, ref rayDirection, obbWorldToLocalMatrix);
        return RayAABBIntersectionXZ(rayOrigin, rayDirection, extents, -extents, out distance);
    }

    public static bool RayOBBIntersectionXZ(
        Vector3 rayOrigin, Vector3 rayDirection, Vector3 obbMax, Vector3 obbMin, Matrix4x4 obbWorldToLocalMatrix, out float distance) =>
        RayOBBIntersectionXZ(rayOrigin, rayDirection, (obbMax - obbMin) * 0.5f, obbWorldToLocalMatrix, out distance);

    /// <summary>Writes up to two distances at which a ray meets a circle, the nearer first, and gives their number.</summary>
    public static int RayCircleIntersection(
        Vector2 rayOrigin, Vector2 rayDirectionNormalized, Vector2 circleOrigin, float radius, Span<float> results)
    {
        var offset = rayOrigin - circleOrigin;
        return SolveQuadraticEquation(rayDirectionNormalized.LengthSquared(), 2 * Vector2.Dot(rayDirectionNormalized, offset),
            offset.LengthSquared() - radius * radius, results);
    }

    /// <summary>Writes up to two distances at which a ray meets a sphere, the nearer first, and gives their number.</summary>
    public static int RaySphereIntersection(
        Vector3 rayOrigin, Vector3 rayDirectionNormalized, Vector3 sphereOrigin, float radius, Span<float> results)
    {
        var offset = rayOrigin - sphereOrigin;
        return SolveQuadraticEquation(rayDirectionNormalized.LengthSquared(), 2 * Vector3.Dot(rayDirectionNormalized, offset),
            offset.LengthSquared() - radius * radius, results);
    }

    /// <summary>Writes the solutions of ax² + bx + c = 0 and gives their number.</summary>
    public static int SolveQuadraticEquation(float a, float b, float c, Span<float> results)
    {
        float discriminant = GetQuadraticEquationDiscriminant(a, b, c);
        if (discriminant < 0)
            return 0;
        if (IsZero(discriminant))
        {
            results[0] = -b / (a + a);
            return 1;
        }
        float root = MathF.Sqrt(discriminant);
        results[0] = (-b - root) / (a + a);
        results[1] = (root - b) / (a + a);
        return 2;
    }

    public static float GetQuadraticEquationDiscriminant(float a, float b, float c) => b * b - 4 * a * c;

    /// <summary>The point that <see cref="WorldToViewportPoint"/> puts at a place of the view.</summary>
    public static Vector3 ViewportToWorldPoint(Matrix4x4 projection, Matrix4x4 view, Vector3 viewportPoint)
    {
        var depth = Vector4.Transform(new Vector4(0, 0, viewportPoint.Z, 1), projection);
        var clip = new Vector4(1 - 2 * viewportPoint.X, 1 - 2 * viewportPoint.Y, depth.Z / depth.W, 1);
        Matrix4x4.Invert(view * projection, out var toWorld);
        var point = Vector4.Transform(clip, toWorld);
        return point.AsVector3() / point.W;
    }

    /// <summary>The place at which the camera sees a point: x and y from 0 to 1, mirrored, and z the depth before the camera.</summary>
    public static Vector3 WorldToViewportPoint(Matrix4x4 projection, Matrix4x4 view, Vector3 worldPoint)
    {
        var clip = Vector4.Transform(new Vector4(worldPoint, 1), view * projection);
        return new Vector3(0.5f - 0.5f * clip.X / clip.W, 0.5f - 0.5f * clip.Y / clip.W, -clip.W);
    }

    static (int Step, float ToNext) FirstBorder(float from, float to, int cell, float distanceAcross)
    {
        if (IsZero(to - from))
            return (0, float.PositiveInfinity);
        return from < to ? (1, distanceAcross * (cell + 1 - from)) : (-1, distanceAcross * (from - cell));
    }
}
