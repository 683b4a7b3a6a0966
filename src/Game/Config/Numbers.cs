namespace Game.Config;

/// <summary>Turns the numbers of the configuration, which may have a fraction, into whole ones.</summary>
public static class Numbers
{
    /// <summary>Cuts off the fraction. A number that is too large, or none at all, becomes the smallest one, on every machine.</summary>
    public static int ToInt(double value) => value is > int.MinValue - 1.0 and < int.MaxValue + 1.0 ? (int)value : int.MinValue;

    /// <summary>Cuts off the fraction of an amount. The result is never below 0, and 0 for what is no number.</summary>
    public static int ToCount(double value) => double.IsFinite(value) ? (int)Math.Clamp(value, 0, int.MaxValue) : 0;
}
