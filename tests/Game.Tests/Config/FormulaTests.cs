using Game.Config;

namespace Game.Tests.Config;

public sealed class FormulaTests : GameTest
{
    static readonly IFormula _table = new TableFormula([10, 20, 30]);
    static readonly IFormula _falling = new StepEvaluator([0, 1, 0, 10, 2, 0]);
    static readonly IFormula _rising = new StepEvaluator([0, 1, 5, 10, 2, 5]);

    [Theory]
    [InlineData(0.5, 10)]    // halves go to the even neighbour
    [InlineData(1.5, 30)]
    [InlineData(2.5, 30)]
    [InlineData(-3, 10)]
    [InlineData(7, 30)]
    [InlineData(double.PositiveInfinity, 10)]
    public void A_list_answers_with_the_entry_nearest_to_the_argument(double x, double value) => Assert.Equal(value, _table.Evaluate(x));

    [Fact]
    public void Steps_run_in_straight_lines_and_guard_the_least_change()
    {
        Assert.Equal(1.5, _falling.Evaluate(5));
        Assert.Equal(100, _falling.Evaluate(100, 5));
        Assert.Equal(150, _rising.Evaluate(100, 5));
        Assert.Equal(105, _rising.Evaluate(100, 0));
        Assert.Equal(200, _rising.Evaluate(100, 99));
    }

    [Fact]
    public void Broken_formulas_leave_the_former_ones_in_force()
    {
        var evaluator = new FormulasEvaluator();
        Assert.Throws<KeyNotFoundException>(() => evaluator.Evaluate(FormulaId.CoinsPerLike));
        evaluator.ApplyGameConfig(With(Formula(FormulaId.CoinsPerLike, FormulaSolver.Linear, 3), Formula(FormulaId.Unknown, FormulaSolver.Step, 1)));
        foreach (var broken in (FormulaConfigPacket[])[Formula(FormulaId.Candies, FormulaSolver.Step, 1, 2), Formula(FormulaId.Candies, FormulaSolver.ConstList), Formula(FormulaId.CoinsPerLike, FormulaSolver.Const, 1)])
            Assert.Throws<ArgumentException>(() => evaluator.ApplyGameConfig(With(Formula(FormulaId.CoinsPerLike, FormulaSolver.Linear, 7), broken)));
        Assert.Equal(12, evaluator.Evaluate(FormulaId.CoinsPerLike, 4));
        Assert.Equal(5, evaluator.EvaluateOrDefault(FormulaId.Candies, 5));
    }

    static GameConfig With(params FormulaConfigPacket[] formulas) => new() { FormulasConfigPacket = new() { formulas = formulas } };

    static FormulaConfigPacket Formula(FormulaId id, FormulaSolver solver, params double[] values) => new() { type = id, solver = solver, values = values };
}
