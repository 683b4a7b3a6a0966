namespace Game.Models;

/// <summary>Amulets and the boosts that they keep up lie two hundred numbers apart.</summary>
public static class CurrencyTypeMath
{
    public static int AmuletToBoost(int currency) => currency - 200;

    /// <summary>Amulets of boosts only; that of the lives is none of them.</summary>
    public static bool IsAmulet(int currency) => currency is >= 400 and < 500;
}
