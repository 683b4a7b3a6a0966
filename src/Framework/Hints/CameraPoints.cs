using Engine;

namespace SVCore;

static class CameraPoints
{
    /// <summary>The point that another camera shows at the same place of the screen.</summary>
    public static Vector3 PointTo(this Camera from, Camera to, Vector3 point) => to.ViewportToWorld(from.WorldToViewport(point));
}
