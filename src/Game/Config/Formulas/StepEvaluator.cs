namespace Game.Config;

/// <summary>
/// A formula that multiplies a value by a factor, which changes in straight lines from step to step. Each step also has a summand:
/// if it is above 0, the result is at least the value plus the summand, otherwise at most.
/// </summary>
public sealed class StepEvaluator : IFormula
{
    readonly record struct Step(double Threshold, double Factor, double Add);

    readonly Step[] _steps;

    /// <param name="values">Threshold, factor and what is added, for one step after the other.</param>
    public StepEvaluator(IReadOnlyList<double> values)
    {
        if (values.Count % 3 != 0)
            throw new ArgumentException("StepEvaluator> Invalid source data");
        _steps = new Step[values.Count / 3];
        for (var i = 0; i < _steps.Length; i++)
            _steps[i] = new(values[3 * i], values[3 * i + 1], values[3 * i + 2]);
    }

    public double Evaluate() => _steps.Length == 0 ? 0 : _steps[0].Factor;

    public double Evaluate(double x) => _steps.Length == 0 ? 0 : FactorAt(x, StepAt(x));

    /// <param name="x">The value to change.</param>
    /// <param name="y">How far things are, measured against the thresholds.</param>
    public double Evaluate(double x, double y)
    {
        if (_steps.Length == 0)
            return x;
        if (_steps.Length == 1)
            return _steps[0].Factor * x;
        var step = StepAt(y);
        var scaled = FactorAt(y, step) * x;
        var added = x + _steps[step].Add;
        return _steps[step].Add > 0 ? Math.Max(scaled, added) : Math.Min(scaled, added);
    }

    public double Evaluate(double x, double y, double z) => Evaluate(Evaluate(x, y), z);

    int StepAt(double t)
    {
        var step = 0;
        while (step < _steps.Length - 1 && !(t <= _steps[step].Threshold))
            step++;
        return step;
    }

    double FactorAt(double t, int step)
    {
        if (step == 0)
            return _steps[0].Factor;
        var from = _steps[step - 1];
        var to = _steps[step];
        if (!(t <= to.Threshold))
            return to.Factor;
        var way = to.Threshold - from.Threshold;
        return from.Factor + (to.Factor - from.Factor) * (way == 0 ? 0 : Math.Clamp((t - from.Threshold) / way, 0, 1));
    }
}
