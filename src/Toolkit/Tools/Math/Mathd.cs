namespace Varnholt.Tools;

/// <summary>For precise numbers what <see cref="MathTools"/> has for the others.</summary>
public static class Mathd
{
    /// <inheritdoc cref="MathTools.Epsilon"/>
    public const double Epsilon = double.Epsilon;

    /// <summary>Equal within a tolerance that grows with the numbers.</summary>
    public static bool Approximately(double a, double b, double tolerance = Epsilon) => a.Approximately(b, tolerance);
}
