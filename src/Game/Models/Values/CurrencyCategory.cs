namespace Game.Models;

/// <summary>The kind of a currency, which is the hundreds digit of its number.</summary>
public enum CurrencyCategory
{
    Main = 0,
    Special = 1,
    ModifierBoosts = 2,
    EventBoosts = 3,
    AmuletsForModifierBoosts = 4,
    UpgradePoints = 5,
}
