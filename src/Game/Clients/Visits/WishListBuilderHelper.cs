using Game.Config;

namespace Game.Clients;

public static class WishListBuilderHelper
{
    /// <summary>How long a guest waits for so many items together.</summary>
    public static FormulaId OrderPatienceFormula(int itemCount) => itemCount switch
    {
        1 => FormulaId.OrderPatience1Item,
        2 => FormulaId.OrderPatience2Items,
        _ => FormulaId.OrderPatience3Items,
    };
}
