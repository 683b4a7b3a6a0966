namespace Engine;

/// <summary>Where the larger values of a slider or a scroll bar lie.</summary>
public enum SliderDirection
{
    LeftToRight = 0,
    RightToLeft = 1,
    BottomToTop = 2,
    TopToBottom = 3,
}

/// <summary>What sliders and scroll bars share: everything that depends on how they lie.</summary>
static class SliderDirections
{
    public static bool IsHorizontal(this SliderDirection direction) =>
        direction is SliderDirection.LeftToRight or SliderDirection.RightToLeft;

    public static bool IsReversed(this SliderDirection direction) =>
        direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom;

    /// <summary>The coordinate along the track.</summary>
    public static float Along(this SliderDirection direction, Vector2 v) => direction.IsHorizontal() ? v.X : v.Y;

    /// <summary>Lets a part cover the track between two fractions, counted from the left or from below.</summary>
    public static void Spread(this SliderDirection direction, RectTransform part, float from, float to)
    {
        part.AnchorMin = direction.IsHorizontal() ? new(from, 0) : new(0, from);
        part.AnchorMax = direction.IsHorizontal() ? new(to, 1) : new(1, to);
    }

    /// <summary>Where an arrow leads: 1 to larger values, -1 to smaller ones, 0 to another control.</summary>
    public static int StepTo(this SliderDirection direction, MoveDirection arrow)
    {
        if (arrow is MoveDirection.Left or MoveDirection.Right != direction.IsHorizontal())
            return 0;
        return arrow is MoveDirection.Right or MoveDirection.Up != direction.IsReversed() ? 1 : -1;
    }
}
