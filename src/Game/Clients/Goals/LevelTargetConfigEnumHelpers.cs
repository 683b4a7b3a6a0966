using Game.Config;
using Game.World.Contexts;

namespace Game.Clients;

public static class LevelTargetConfigEnumHelpers
{
    /// <summary>The counter to which the likes, smiles, guests or coins of a target fly.</summary>
    public static ParticleTarget ConvertToParticleTarget(this LevelTargetConfig.Targets kind) => kind switch
    {
        LevelTargetConfig.Targets.Likes => ParticleTarget.Likes,
        LevelTargetConfig.Targets.Smiles => ParticleTarget.Smiles,
        LevelTargetConfig.Targets.Guests => ParticleTarget.Guests,
        _ => ParticleTarget.Coins,
    };
}
