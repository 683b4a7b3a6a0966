namespace Game.Models;

/// <summary>Calculates with the numbers of currencies: an amulet's number is that of its boost plus 200.</summary>
public static class CurrencyTypeMath
{
    public static int AmuletToBoost(int currency) => currency - 200;

    /// <summary>True for amulets that give a boost. The amulet of lives is not among them.</summary>
    public static bool IsAmulet(int currency) => currency is >= 400 and < 500;
}
