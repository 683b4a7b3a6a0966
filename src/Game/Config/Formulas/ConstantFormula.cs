namespace Game.Config;

/// <summary>A formula that always gives the same number.</summary>
public sealed class ConstantFormula(IReadOnlyList<double> values) : IFormula
{
    readonly double _value = values[0];

    public double Evaluate() => _value;

    public double Evaluate(double x) => _value;

    public double Evaluate(double x, double y) => _value;

    public double Evaluate(double x, double y, double z) => _value;
}
