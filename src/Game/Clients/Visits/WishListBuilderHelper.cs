using Game.Config;

namespace Game.Clients;

public static class WishListBuilderHelper
{
    /// <summary>The formula that says how long a guest waits for an order of so many items.</summary>
    public static FormulaId OrderPatienceFormula(int itemCount) => itemCount switch
    {
        1 => FormulaId.OrderPatience1Item,
        2 => FormulaId.OrderPatience2Items,
        _ => FormulaId.OrderPatience3Items,
    };
}
