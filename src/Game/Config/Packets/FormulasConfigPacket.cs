using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>All numbers of the game that can be tuned without a new build.</summary>
public sealed class FormulasConfigPacket
{
    public FormulaConfigPacket[]? formulas;
}

public sealed class FormulaConfigPacket
{
    [JsonConverter(typeof(IntEnumConverter))]
    public FormulaSolver solver;

    [JsonConverter(typeof(IntEnumConverter))]
    public FormulaId type;
    public double[]? values;
}
