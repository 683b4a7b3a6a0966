using Game.Config;

namespace Game.Clients;

/// <summary>Makes what counts towards a level's target. Other kinds than those of the configuration have none.</summary>
public static class LevelTargetFactory
{
    public static ILevelTarget? Get(LevelTargetConfig.Targets kind, int value) => kind switch
    {
        LevelTargetConfig.Targets.Bucks => new LevelTargetCollectBucks(value),
        LevelTargetConfig.Targets.Likes => new LevelTargetCollectLikes(value),
        LevelTargetConfig.Targets.Smiles => new LevelTargetCollectSmiles(value),
        LevelTargetConfig.Targets.Guests => new LevelTargetCollectGuests(value),
        _ => null,
    };
}
