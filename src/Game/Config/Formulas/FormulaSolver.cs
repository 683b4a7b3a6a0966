namespace Game.Config;

/// <summary>How a formula of the document makes a number out of its values.</summary>
public enum FormulaSolver
{
    Unknown = 0,
    Const = 1,
    Linear = 2,
    Step = 3,
    ConstList = 4,
}
