namespace Game.Config;

/// <summary>So much for each.</summary>
public sealed class LinearPriceFormula(IReadOnlyList<double> values) : IFormula
{
    readonly double _factor = values[0];

    public double Evaluate() => _factor;

    public double Evaluate(double x) => _factor * x;

    public double Evaluate(double x, double y) => x * y * _factor;

    public double Evaluate(double x, double y, double z) => x * y * z * _factor;
}
