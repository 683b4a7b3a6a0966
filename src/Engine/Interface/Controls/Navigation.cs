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
        var isInWorld = from.IsInWorld || IsWorldOpen();
        var weightAside = isInWorld ? 1 : 2.5f;   // with more than 1, some things of the world could not be reached from others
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
            // What lies straight ahead wins over what is near but to the side. What lies further aside than ahead counts only when
            // nothing else is there, and never in the world, where the player goes by what he sees.
            var aside = (offset - way * ahead).Length();
            var isAside = aside > ahead;
            if (isAside && isInWorld)
                continue;
            var cost = ahead + weightAside * aside;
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

    /// <summary>Whether nothing covers the world, so that the player is there even while he is at a button beside it.</summary>
    static bool IsWorldOpen()
    {
        foreach (var control in Selectable.All)
            if (control.IsInWorld && EventSystem.Current?.Focus.IsReachable(control) == true)
                return true;
        return false;
    }

    public static Vector2 Center(Selectable control)
    {
        var center = control.Transform is RectTransform area ? area.Rect.Center : default;
        var world = control.Transform.ToWorldPoint(new(center, 0));
        return new(world.X, world.Y);
    }
}
