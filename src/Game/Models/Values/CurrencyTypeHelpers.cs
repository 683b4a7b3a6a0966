using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>What a currency's number says about it.</summary>
public static class CurrencyTypeHelpers
{
    const int FirstUpgradePoint = (int)CurrencyTypeEnum.UpgradePoint1;

    public static CurrencyCategory CategoryOf(CurrencyTypeEnum currency) => (CurrencyCategory)((int)currency / 100);

    public static bool IsAmulet(CurrencyTypeEnum currency) =>
        currency == CurrencyTypeEnum.LivesAmulet || CategoryOf(currency) == CurrencyCategory.AmuletsForModifierBoosts;

    /// <summary>The boost that a boost currency buys or an amulet keeps up. Both enums name them in the same order.</summary>
    public static BoostTypeEnum BoostTypeOf(CurrencyTypeEnum currency)
    {
        var place = (int)currency % 100;
        var boost = CategoryOf(currency) switch
        {
            CurrencyCategory.ModifierBoosts or CurrencyCategory.AmuletsForModifierBoosts => BoostTypeEnum.IncreaseVelocity + place,
            CurrencyCategory.EventBoosts => BoostTypeEnum.InstantCleanup + place,
            _ => BoostTypeEnum.Unknown,
        };
        return Enum.IsDefined(boost) ? boost : BoostTypeEnum.Unknown;
    }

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
