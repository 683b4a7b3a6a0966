using Game.Models;

namespace Game.Config;

/// <summary>The season menu and what is collected in levels.</summary>
public sealed class EventsPacket
{
    public BattlePassConfigPacket? battlePass;
    public CollectionEventConfigPacket? plates;
    public CollectionEventConfigPacket? likes;
}

public sealed class BattlePassConfigPacket
{
    public LevelId startLevel;

    /// <summary>What a won level gives, by the number of tries it took.</summary>
    public int[]? medalsPerLevelRetries;
    public EventLevelPacket[]? levels;
    public EventRewardPacket[]? finalRewards;
}

public sealed class CollectionEventConfigPacket
{
    public LevelId startLevel;
    public EventLevelPacket[]? levels;
}

public sealed class EventLevelPacket
{
    public int level;

    /// <summary>How many it takes from the step before.</summary>
    public int events;
    public EventRewardPacket[]? common;
    public EventRewardPacket[]? premium;
}

public sealed class EventRewardPacket
{
    /// <summary>The alias of a reward.</summary>
    public string? reward;
    public RangeIntWithStep? amount;
}
