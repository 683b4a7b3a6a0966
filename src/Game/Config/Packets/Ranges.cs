using Game.Models;

namespace Game.Config;

/// <summary>Whole numbers, both ends included.</summary>
public sealed class RangeInt
{
    public int min;
    public int max;
}

public sealed class RangeIntWithStep
{
    public int min;
    public int max;
    public int step;
}

public sealed class RangeDouble
{
    public double min;
    public double max;
}

public static class RangeIntHelpers
{
    public static Engine.Vector2Int ToVector2Int(this RangeInt range) => new(range.min, range.max);

    public static Vector2 ToVector2(this RangeInt range) => new(range.min, range.max);

    public static IntRange ToIntRange(this RangeInt range) => new(range.min, range.max, 1, IntRange.StringVisibleMode.Empty);

    public static IntRange ToIntRange(this RangeIntWithStep range) =>
        new(range.min, range.max, range.step, IntRange.StringVisibleMode.Empty);
}

public static class RangeDoubleHelpers
{
    public static DoubleRange ToDoubleRange(this RangeDouble range) => new(range.min, range.max);
}
