namespace Game.Config;

/// <summary>How a formula of the document makes a number out of its values.</summary>
public enum FormulaSolver
{
    Unknown = 0,

    /// <inheritdoc cref="ConstantFormula"/>
    Const = 1,

    /// <inheritdoc cref="LinearPriceFormula"/>
    Linear = 2,

    /// <inheritdoc cref="StepEvaluator"/>
    Step = 3,

    /// <inheritdoc cref="TableFormula"/>
    ConstList = 4,
}
