using Game.Models;

namespace Game.Boosts;

/// <summary>Makes the handler for one use of a boost. Null when the configuration does not fit the kind of boost.</summary>
public sealed class BoostHandlerFactory
{
    public BoostHandler? Create(BaseBoostConfig config) => (config.BoostType, config) switch
    {
        (BoostTypeEnum.IncreaseVelocity, ModifierBoostConfig modifier) => new ModifierBoost(modifier),
        (BoostTypeEnum.SpeedUpTimers, ModifierBoostConfig modifier) => new ModifierBoost(modifier),
        (BoostTypeEnum.IncreasePrice, ModifierBoostConfig modifier) => new ModifierBoost(modifier),
        (BoostTypeEnum.IncreasePatience, ModifierBoostConfig modifier) => new ModifierBoost(modifier),
        (BoostTypeEnum.InstantCleanup, OneShotBoostConfig shot) => new InstantCleanupBoostHandler(shot),
        (BoostTypeEnum.RefillPatience, OneShotBoostConfig shot) => new RefillPatienceBoostHandler(shot),
        (BoostTypeEnum.InviteClients, OneShotBoostConfig shot) => new SignalBoost(shot),
        (BoostTypeEnum.UniversalDish, OneShotBoostConfig shot) => new ItemBoostHandler(shot),
        (BoostTypeEnum.FreezeClients, OneShotBoostConfig shot) => new FreezeBoostHandler(shot),
        _ => null,
    };
}
