using Game.Models;

namespace Game.Boosts;

/// <summary>Makes what carries out one use of a boost; nothing for a boost that is not described as its kind needs it.</summary>
public sealed class BoostHandlerFactory
{
    public BoostHandler? Create(BaseBoostConfig config) => (config.BoostType, config) switch
    {
        (BoostTypeEnum.IncreaseVelocity or BoostTypeEnum.SpeedUpTimers or BoostTypeEnum.IncreasePrice or BoostTypeEnum.IncreasePatience, ModifierBoostConfig modifier) => new ModifierBoost(modifier),
        (BoostTypeEnum.InstantCleanup, OneShotBoostConfig shot) => new InstantCleanupBoostHandler(shot),
        (BoostTypeEnum.RefillPatience, OneShotBoostConfig shot) => new RefillPatienceBoostHandler(shot),
        (BoostTypeEnum.InviteClients, OneShotBoostConfig shot) => new SignalBoost(shot),
        (BoostTypeEnum.UniversalDish, OneShotBoostConfig shot) => new ItemBoostHandler(shot),
        (BoostTypeEnum.FreezeClients, OneShotBoostConfig shot) => new FreezeBoostHandler(shot),
        _ => null,
    };
}
