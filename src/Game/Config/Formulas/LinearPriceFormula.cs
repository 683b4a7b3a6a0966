namespace Game.Config;

/// <summary>A formula that multiplies its arguments by a fixed factor, such as a price for each piece.</summary>
public sealed class LinearPriceFormula(IReadOnlyList<double> values) : IFormula
{
    readonly double _factor = values[0];

    public double Evaluate() => _factor;

    public double Evaluate(double x) => _factor * x;

    public double Evaluate(double x, double y) => x * y * _factor;

    public double Evaluate(double x, double y, double z) => x * y * z * _factor;
}
