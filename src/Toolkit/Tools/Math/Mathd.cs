namespace Varnholt.Tools;

/// <summary>Offers for precise numbers what <see cref="MathTools"/> has for the others.</summary>
public static class Mathd
{
    /// <inheritdoc cref="MathTools.Epsilon"/>
    public const double Epsilon = double.Epsilon;

    /// <summary>Whether two numbers are equal within a tolerance that grows with them.</summary>
    public static bool Approximately(double a, double b, double tolerance = Epsilon) => a.Approximately(b, tolerance);
}
