using Game.Config;
using Game.Models;

namespace Game.Boosts;

/// <summary>Tells which price, which currency and which number of the level belong to a boost.</summary>
public static class BoostParameterMap
{
    /// <summary>
    /// What belongs to the boosts that are for sale: the formula for the price of a pack, in coins, and the currency in which the player's
    /// boosts are counted.
    /// </summary>
    static readonly Dictionary<BoostTypeEnum, (FormulaId Price, CurrencyTypeEnum Currency)> _forSale = new()
    {
        [BoostTypeEnum.IncreaseVelocity] = (FormulaId.IncreaseVelocityBoostPrice, CurrencyTypeEnum.IncreaseVelocityBoost),
        [BoostTypeEnum.SpeedUpTimers] = (FormulaId.SpeedUpTimersBoostPrice, CurrencyTypeEnum.SpeedUpTimersBoost),
        [BoostTypeEnum.IncreasePrice] = (FormulaId.IncreasePriceBoostPrice, CurrencyTypeEnum.IncreasePriceBoost),
        [BoostTypeEnum.IncreasePatience] = (FormulaId.IncreasePatienceBoostPrice, CurrencyTypeEnum.IncreasePatienceBoost),
        [BoostTypeEnum.InstantCleanup] = (FormulaId.InstantCleanupBoostPrice, CurrencyTypeEnum.InstantCleanupBoost),
        [BoostTypeEnum.RefillPatience] = (FormulaId.RefillPatienceBoostPrice, CurrencyTypeEnum.RefillPatienceBoost),
        [BoostTypeEnum.UniversalDish] = (FormulaId.UniversalDishBoostPrice, CurrencyTypeEnum.UniversalDishBoost),
        [BoostTypeEnum.FreezeClients] = (FormulaId.FreezeBoostPrice, CurrencyTypeEnum.FreezeClientsBoost),
    };

    public static IReadOnlyCollection<BoostTypeEnum> ForSale => _forSale.Keys;

    public static bool IsForSale(BoostTypeEnum boostType) => _forSale.ContainsKey(boostType);

    /// <exception cref="ArgumentOutOfRangeException">The boost is not for sale.</exception>
    public static FormulaId GetPriceFormula(BoostTypeEnum boostType) => FindForSale(boostType).Price;

    /// <exception cref="ArgumentOutOfRangeException">The boost is not for sale.</exception>
    public static CurrencyTypeEnum GetCurrency(BoostTypeEnum boostType) => FindForSale(boostType).Currency;

    static (FormulaId Price, CurrencyTypeEnum Currency) FindForSale(BoostTypeEnum boostType) =>
        _forSale.TryGetValue(boostType, out var found) ? found : throw new ArgumentOutOfRangeException(nameof(boostType), boostType, null);

    public static ModifierKind GetModifierKind(BoostTypeEnum boostType) => boostType switch
    {
        BoostTypeEnum.IncreaseVelocity => ModifierKind.Velocity,
        BoostTypeEnum.SpeedUpTimers => ModifierKind.TimerScale,
        BoostTypeEnum.IncreasePrice => ModifierKind.Price,
        BoostTypeEnum.IncreasePatience => ModifierKind.Patience,
        _ => ModifierKind.None,
    };

    public static bool IsInGameBoost(BoostTypeEnum boostType) => boostType >= BoostTypeEnum.InstantCleanup;
}
