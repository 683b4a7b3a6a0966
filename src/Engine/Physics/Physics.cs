namespace Engine;

public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance);

/// <summary>Asks what lies at a place of the world. Answers go into the caller's list, so that asking costs nothing.</summary>
public static class Physics
{
    public const int AllLayers = -1;

    /// <summary>
    /// The areas that a ray goes through, the nearest to its start first; of two equally near ones the lower one,
    /// which stands in front in a room.
    /// </summary>
    /// <param name="layers">A mask, see <see cref="Layers.Mask"/>.</param>
    public static void Raycast(Vector3 origin, Vector3 direction, float distance, int layers, List<RayHit> hits)
    {
        hits.Clear();
        direction = Vector3.Normalize(direction);
        var areas = Colliders.Areas;
        for (var i = 0; i < areas.Count; i++)
        {
            var area = areas[i];
            if ((layers & 1 << area.SceneObject.Layer) == 0 || direction.Z == 0)
                continue;
            var along = (area.Transform.Position.Z - origin.Z) / direction.Z;
            if (along < 0 || along > distance)
                continue;
            var point = origin + direction * along;
            if (area.Contains(new(point.X, point.Y)))
                hits.Add(new(area, point, along));
        }
        hits.Sort(static (a, b) => a.Distance != b.Distance
            ? a.Distance.CompareTo(b.Distance) : a.Collider.Transform.Position.Y.CompareTo(b.Collider.Transform.Position.Y));
    }

    /// <summary>The areas over a point of the world's plane, at any depth, the nearest to the camera first.</summary>
    public static void At(Vector2 point, int layers, List<RayHit> hits)
    {
        const float far = 1e5f;
        Raycast(new(point, -far), Vector3.UnitZ, 2 * far, layers, hits);
    }
}
