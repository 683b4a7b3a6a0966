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
            var isAside = isInWorld ? aside > ahead : IsAside(from, other, way);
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

    /// <summary>Whether a control lies further aside than ahead, counted from edge to edge: a wide button is soon passed.</summary>
    static bool IsAside(Selectable from, Selectable other, Vector2 way)
    {
        var gap = Vector2.Abs(Center(other) - Center(from)) - HalfSize(from) - HalfSize(other);
        return way.X != 0 ? gap.Y > gap.X : gap.X > gap.Y;
    }

    static Vector2 HalfSize(Selectable control)
    {
        if (control.Transform is not RectTransform area)
            return default;
        var corner = area.ToWorldPoint(new(area.Rect.Max, 0));
        return Vector2.Abs(new Vector2(corner.X, corner.Y) - Center(control));
    }

    public static Vector2 Center(Selectable control)
    {
        var center = control.Transform is RectTransform area ? area.Rect.Center : default;
        var world = control.Transform.ToWorldPoint(new(center, 0));
        return new(world.X, world.Y);
    }
}
