using Game.Config;
using Game.Models;

namespace Game.Boosts;

/// <summary>Tells which price, which currency and which number of the level belong to a boost.</summary>
public static class BoostParameterMap
{
    /// <summary>The formula for the price of a pack, in coins.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The boost is not for sale.</exception>
    public static FormulaId GetPriceFormula(BoostTypeEnum boostType) => boostType switch
    {
        BoostTypeEnum.IncreaseVelocity => FormulaId.IncreaseVelocityBoostPrice,
        BoostTypeEnum.SpeedUpTimers => FormulaId.SpeedUpTimersBoostPrice,
        BoostTypeEnum.IncreasePrice => FormulaId.IncreasePriceBoostPrice,
        BoostTypeEnum.IncreasePatience => FormulaId.IncreasePatienceBoostPrice,
        BoostTypeEnum.InstantCleanup => FormulaId.InstantCleanupBoostPrice,
        BoostTypeEnum.RefillPatience => FormulaId.RefillPatienceBoostPrice,
        BoostTypeEnum.UniversalDish => FormulaId.UniversalDishBoostPrice,
        BoostTypeEnum.FreezeClients => FormulaId.FreezeBoostPrice,
        _ => throw new ArgumentOutOfRangeException(nameof(boostType), boostType, null),
    };

    /// <summary>The currency in which the player's boosts of this kind are counted.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The boost is not for sale.</exception>
    public static CurrencyTypeEnum GetCurrency(BoostTypeEnum boostType) => boostType switch
    {
        BoostTypeEnum.IncreaseVelocity => CurrencyTypeEnum.IncreaseVelocityBoost,
        BoostTypeEnum.SpeedUpTimers => CurrencyTypeEnum.SpeedUpTimersBoost,
        BoostTypeEnum.IncreasePrice => CurrencyTypeEnum.IncreasePriceBoost,
        BoostTypeEnum.IncreasePatience => CurrencyTypeEnum.IncreasePatienceBoost,
        BoostTypeEnum.InstantCleanup => CurrencyTypeEnum.InstantCleanupBoost,
        BoostTypeEnum.RefillPatience => CurrencyTypeEnum.RefillPatienceBoost,
        BoostTypeEnum.UniversalDish => CurrencyTypeEnum.UniversalDishBoost,
        BoostTypeEnum.FreezeClients => CurrencyTypeEnum.FreezeClientsBoost,
        _ => throw new ArgumentOutOfRangeException(nameof(boostType), boostType, null),
    };

    public static ModifierKind GetModifierKind(BoostTypeEnum boostType) => boostType switch
    {
        BoostTypeEnum.IncreaseVelocity => ModifierKind.Velocity,
        BoostTypeEnum.SpeedUpTimers => ModifierKind.TimerScale,
        BoostTypeEnum.IncreasePrice => ModifierKind.Price,
        BoostTypeEnum.IncreasePatience => ModifierKind.Patience,
        _ => ModifierKind.None,
    };

    public static bool IsForSale(BoostTypeEnum boostType) =>
        boostType is >= BoostTypeEnum.IncreaseVelocity and <= BoostTypeEnum.IncreasePatience
            or BoostTypeEnum.InstantCleanup or BoostTypeEnum.RefillPatience or BoostTypeEnum.UniversalDish or BoostTypeEnum.FreezeClients;

    public static bool IsInGameBoost(BoostTypeEnum boostType) => boostType >= BoostTypeEnum.InstantCleanup;
}
