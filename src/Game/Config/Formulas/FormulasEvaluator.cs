namespace Game.Config;

/// <summary>Calculates the numbers that can be tuned. A new configuration replaces all formulas at once, or none.</summary>
public sealed class FormulasEvaluator
{
    Dictionary<FormulaId, IFormula> _formulas = [];

    public IReadOnlyDictionary<FormulaId, IFormula> Formulas => _formulas;

    /// <exception cref="ArgumentException">A formula cannot be made of its values, or stands there twice. The former ones stay.</exception>
    public void ApplyGameConfig(GameConfig config) => _formulas = Build(config.FormulasConfigPacket);

    /// <exception cref="KeyNotFoundException">The configuration has no such formula.</exception>
    public double Evaluate(FormulaId id) => _formulas[id].Evaluate();

    /// <inheritdoc cref="Evaluate(FormulaId)"/>
    public double Evaluate(FormulaId id, double x) => _formulas[id].Evaluate(x);

    /// <inheritdoc cref="Evaluate(FormulaId)"/>
    public double Evaluate(FormulaId id, double x, double y) => _formulas[id].Evaluate(x, y);

    /// <inheritdoc cref="Evaluate(FormulaId)"/>
    public double Evaluate(FormulaId id, double x, double y, double z) => _formulas[id].Evaluate(x, y, z);

    public double EvaluateOrDefault(FormulaId id, double defaultValue) =>
        _formulas.TryGetValue(id, out var formula) ? formula.Evaluate() : defaultValue;

    public double EvaluateOrDefault(FormulaId id, double x, double defaultValue) =>
        _formulas.TryGetValue(id, out var formula) ? formula.Evaluate(x) : defaultValue;

    public double EvaluateOrDefault(FormulaId id, double x, double y, double defaultValue) =>
        _formulas.TryGetValue(id, out var formula) ? formula.Evaluate(x, y) : defaultValue;

    public double EvaluateOrDefault(FormulaId id, double x, double y, double z, double defaultValue) =>
        _formulas.TryGetValue(id, out var formula) ? formula.Evaluate(x, y, z) : defaultValue;

    internal static Dictionary<FormulaId, IFormula> Build(FormulasConfigPacket? packet)
    {
        var formulas = new Dictionary<FormulaId, IFormula>();
        foreach (var one in packet?.formulas ?? throw new ArgumentException("The configuration has no formulas."))
        {
            if (one.type == FormulaId.Unknown)
                continue;
            try
            {
                formulas.Add(one.type, Make(one.solver, one.values ?? []));
            }
            catch (Exception e) when (e is ArgumentException or IndexOutOfRangeException)
            {
                throw new ArgumentException($"The formula {one.type} cannot be read: {e.Message}", e);
            }
        }
        return formulas;
    }

    static IFormula Make(FormulaSolver solver, double[] values) => solver switch
    {
        FormulaSolver.Linear => new LinearPriceFormula(values),
        FormulaSolver.ConstList when values.Length > 0 => new TableFormula(values),
        FormulaSolver.Step => new StepEvaluator(values),
        _ => new ConstantFormula(values),
    };
}
