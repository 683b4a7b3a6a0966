using Game.Config;

namespace Game.Tests.Clients;

/// <summary>All formulas that guests need, with easy numbers.</summary>
static class GuestPatience
{
    public static FormulasEvaluator Create()
    {
        var formulas = new FormulasEvaluator();
        ApplyTo(formulas);
        return formulas;
    }

    public static void ApplyTo(FormulasEvaluator formulas) => formulas.ApplyGameConfig(new()
    {
        FormulasConfigPacket = new()
        {
            formulas = [Of(FormulaId.OrderPatience1Item, 10, 5, 5), Of(FormulaId.OrderPatience2Items, 20, 5, 5), Of(FormulaId.TablePatience, 30, 5, 5),
                Of(FormulaId.PaymentPatience, 40, 5, 5), Of(FormulaId.ToiletPatience, 50, 5, 5), Of(FormulaId.HeaterPatience, 60, 5, 5),
                Of(FormulaId.SitAfterLastOrderTime, 1, 3), new() { solver = FormulaSolver.Step, type = FormulaId.PriceByTimer, values = [0, 1, 0, 1, 0.75, 0, 2, 0.5, 0] }],
        },
    });

    static FormulaConfigPacket Of(FormulaId id, params double[] values) => new() { solver = FormulaSolver.ConstList, type = id, values = values };
}
