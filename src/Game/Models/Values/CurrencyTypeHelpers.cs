using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>What a currency's number says about it.</summary>
public static class CurrencyTypeHelpers
{
    const int FirstUpgradePoint = (int)CurrencyTypeEnum.UpgradePoint1;

    public static CurrencyCategory CategoryOf(CurrencyTypeEnum currency) => (CurrencyCategory)((int)currency / 100);

    public static bool IsAmulet(CurrencyTypeEnum currency) =>
        currency == CurrencyTypeEnum.LivesAmulet || CategoryOf(currency) == CurrencyCategory.AmuletsForModifierBoosts;

    /// <summary>The boost that a boost currency buys or an amulet keeps up.</summary>
    public static BoostTypeEnum BoostTypeOf(CurrencyTypeEnum currency) => (int)currency switch
    {
        >= 200 and <= 203 => BoostTypeEnum.IncreaseVelocity + ((int)currency - 200),
        >= 400 and <= 403 => BoostTypeEnum.IncreaseVelocity + ((int)currency - 400),
        >= 300 and <= 304 => BoostTypeEnum.InstantCleanup + ((int)currency - 300),
        _ => BoostTypeEnum.Unknown,
    };

    /// <summary>The upgrade points of a restaurant, counted from 1.</summary>
    public static CurrencyTypeEnum UpgradePointOf(int index) => (CurrencyTypeEnum)(FirstUpgradePoint - 1 + index);

    /// <summary>Turns the upgrade points of any restaurant into those of the first one, whose picture and reward they all share.</summary>
    public static CurrencyTypeEnum CollapseUpgradePoints(CurrencyTypeEnum currency) =>
        CategoryOf(currency) == CurrencyCategory.UpgradePoints ? CurrencyTypeEnum.UpgradePoint1 : currency;

    public static IEnumerable<CurrencyTypeEnum> CurrenciesOf(CurrencyCategory category)
    {
        foreach (var currency in EnumTools<CurrencyTypeEnum>.Values)
            if (CategoryOf(currency) == category)
                yield return currency;
    }
}
