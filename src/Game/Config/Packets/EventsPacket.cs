using Game.Models;

namespace Game.Config;

/// <summary>The season menu, and the hunts for plates and likes.</summary>
public sealed class EventsPacket
{
    public BattlePassConfigPacket? battlePass;
    public CollectionEventConfigPacket? plates;
    public CollectionEventConfigPacket? likes;
}

public sealed class BattlePassConfigPacket
{
    public LevelId startLevel;

    /// <summary>The medals for a won level: first those for the first try, then those for the second.</summary>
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

    /// <summary>How many have to be collected since the step before.</summary>
    public int events;
    public EventRewardPacket[]? common;
    public EventRewardPacket[]? premium;
}

public sealed class EventRewardPacket
{
    /// <summary>The alias by which the table of rewards knows the reward.</summary>
    public string? reward;
    public RangeIntWithStep? amount;
}
