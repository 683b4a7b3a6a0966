using Game.Config;
using Game.World.Contexts;

namespace Game.Clients;

public static class LevelTargetConfigEnumHelpers
{
    /// <summary>Where that flies which counts towards a target.</summary>
    public static ParticleTarget ConvertToParticleTarget(this LevelTargetConfig.Targets kind) => kind switch
    {
        LevelTargetConfig.Targets.Likes => ParticleTarget.Likes,
        LevelTargetConfig.Targets.Smiles => ParticleTarget.Smiles,
        LevelTargetConfig.Targets.Guests => ParticleTarget.Guests,
        _ => ParticleTarget.Coins,
    };
}
