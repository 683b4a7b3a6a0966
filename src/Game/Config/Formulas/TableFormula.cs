namespace Game.Config;

/// <summary>A formula that picks one of its numbers by the argument. Arguments beyond the ends pick the first or the last one.</summary>
public sealed class TableFormula(IReadOnlyList<double> values) : IFormula
{
    readonly double[] _values = [.. values];

    public double Evaluate() => _values[0];

    public double Evaluate(double x) => _values[Math.Clamp(Numbers.ToInt(Math.Round(x, MidpointRounding.ToEven)), 0, _values.Length - 1)];

    public double Evaluate(double x, double y) => Evaluate(x);

    public double Evaluate(double x, double y, double z) => Evaluate(x);
}
