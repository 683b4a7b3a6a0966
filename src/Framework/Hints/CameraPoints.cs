using Engine;

namespace SVCore;

static class CameraPoints
{
    /// <summary>The point that the other camera shows where this camera shows the given point.</summary>
    public static Vector3 PointTo(this Camera from, Camera to, Vector3 point) => to.ViewportToWorld(from.WorldToViewport(point));
}
