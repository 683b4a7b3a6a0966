namespace Engine;

/// <summary>Finds where the arrow keys lead.</summary>
static class Navigation
{
    public static Selectable? Nearest(Selectable from, MoveDirection direction)
    {
        var way = direction switch
        {
            MoveDirection.Left => -Vector2.UnitX,
            MoveDirection.Right => Vector2.UnitX,
            MoveDirection.Up => Vector2.UnitY,
            _ => -Vector2.UnitY,
        };
        var start = Center(from);
        Selectable? best = null;
        var (bestCost, isBestAside) = (float.MaxValue, true);
        foreach (var other in Selectable.All)
        {
            if (other == from)
                continue;
            var offset = Center(other) - start;
            var ahead = Vector2.Dot(offset, way);
            if (ahead <= 1e-3f)
                continue;
            // What lies straight ahead wins over what is near but to the side, and what lies further aside than ahead counts only when
            // nothing else is there.
            var aside = (offset - way * ahead).Length();
            var isAside = aside > ahead;
            var cost = ahead + 2.5f * aside;
            if (isAside == isBestAside ? cost >= bestCost : isAside)
                continue;
            if (EventSystem.Current?.Focus.IsReachable(other, from) == false)
                continue;
            best = other;
            bestCost = cost;
            isBestAside = isAside;
        }
        return best;
    }

    public static Vector2 Center(Selectable control)
    {
        var center = control.Transform is RectTransform area ? area.Rect.Center : default;
        var world = control.Transform.ToWorldPoint(new(center, 0));
        return new(world.X, world.Y);
    }
}
