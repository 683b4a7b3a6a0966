namespace Game.Config;

/// <summary>How numbers of the configuration, all of which may have a fraction, become whole ones.</summary>
public static class Numbers
{
    /// <summary>Cuts off the fraction. What no whole number can hold becomes the smallest one, on every machine.</summary>
    public static int ToInt(double value) => value is > int.MinValue - 1.0 and < int.MaxValue + 1.0 ? (int)value : int.MinValue;

    /// <summary>Cuts off the fraction of what is counted. What is no number at all counts as nothing, and nothing is less than that.</summary>
    public static int ToCount(double value) => double.IsFinite(value) ? (int)Math.Clamp(value, 0, int.MaxValue) : 0;
}
