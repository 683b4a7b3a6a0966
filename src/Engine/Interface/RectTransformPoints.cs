namespace Engine;

/// <summary>Turns points of the screen and of the world into points of a rectangle.</summary>
public static class RectTransformPoints
{
    /// <summary>
    /// Finds the point of a rectangle that lies under a point of the screen. False when the rectangle is scaled to nothing; the point is
    /// then its pivot.
    /// </summary>
    public static bool TryScreenToLocal(this RectTransform area, Vector2 screen, Camera? camera, out Vector2 local) =>
        area.TryToLocal(camera?.ScreenToWorld(new(screen, 0)) ?? new(screen, 0), out local);

    internal static bool TryToLocal(this RectTransform area, Vector3 world, out Vector2 local)
    {
        ref readonly var m = ref area.World;
        var flat = new Matrix3x2(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);
        if (!Matrix3x2.Invert(flat, out var inverse))
        {
            local = default;
            return false;
        }
        local = Vector2.Transform(new Vector2(world.X, world.Y), inverse);
        return true;
    }
}
