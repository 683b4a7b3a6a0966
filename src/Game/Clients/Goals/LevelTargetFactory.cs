using Game.Config;

namespace Game.Clients;

public static class LevelTargetFactory
{
    /// <summary>Makes the target of a level. Null for a kind that does not exist.</summary>
    public static ILevelTarget? Get(LevelTargetConfig.Targets kind, int value) => kind switch
    {
        LevelTargetConfig.Targets.Bucks => new LevelTargetCollectBucks(value),
        LevelTargetConfig.Targets.Likes => new LevelTargetCollectLikes(value),
        LevelTargetConfig.Targets.Smiles => new LevelTargetCollectSmiles(value),
        LevelTargetConfig.Targets.Guests => new LevelTargetCollectGuests(value),
        _ => null,
    };
}
