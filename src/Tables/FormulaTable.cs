using System.Linq;
using Game.Config;

namespace Tables;

/// <summary>Reads formulas.tsv.</summary>
static class FormulaTable
{
    public static FormulasConfigPacket Read(Mistakes mistakes)
    {
        var table = Table.Read("formulas", mistakes);
        table.ExpectUnique("id");
        var formulas = new List<FormulaConfigPacket>();
        foreach (var row in table.Rows)
        {
            var id = row.Name<FormulaId>("name");
            if ((int)id != row.Int("id"))
                row.Report($"{id} has the number {(int)id}, not {row["id"]}");
            var formula = new FormulaConfigPacket { type = id, solver = row.Name<FormulaSolver>("solver"), values = row.Numbers("values") };
            try
            {
                new FormulasEvaluator().ApplyGameConfig(new() { FormulasConfigPacket = new() { formulas = [formula] } });
            }
            catch (ArgumentException e)
            {
                row.Report(e.Message);
            }
            formulas.Add(formula);
        }
        foreach (var missing in Enum.GetValues<FormulaId>().Except(formulas.Select(f => f.type)).Where(id => id != FormulaId.Unknown))
            mistakes.Add(table.File, 1, $"there is no formula {missing}, which the game asks for");
        return new() { formulas = [.. formulas] };
    }
}
