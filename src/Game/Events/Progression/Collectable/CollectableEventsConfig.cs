using System.Linq;
using Engine;
using Game.Config;
using Game.Progression;

namespace Game.Events;

/// <summary>What can be collected in levels, and what it is exchanged for.</summary>
public sealed class CollectableEventsConfig : Asset
{
    [Authored] RewardsDB _rewardsDB = null!;
    [Authored] List<EventConfig> _events = [];

    /// <param name="ItemsNeeded">Counted from the step before.</param>
    public sealed record Tier(IReadOnlyList<RewardAmount> Rewards, int ItemsNeeded);

    [Authored]
    public sealed class EventConfig
    {
        /// <summary>What is collected.</summary>
        public CompetitiveEventKind EventType;
        public Sprite? EventIcon, CommonBoxIcon, PresentBackground, IdleBackground;

        public IReadOnlyList<Tier> Tiers { get; internal set; } = [];
    }

    public DateTime InitialSeasonsDate { get; private set; }

    /// <summary>In the order in which they are asked whether they run.</summary>
    public IReadOnlyList<EventConfig> Events => _events;

    public int GetTierCount(CompetitiveEventKind kind) => _events.Find(e => e.EventType == kind)?.Tiers.Count ?? 0;

    /// <summary>Both events change together, or none.</summary>
    public void ApplyGameConfig(GameConfig config, CalendarEventsConfig calendar)
    {
        InitialSeasonsDate = calendar.InitialSeasonsDate;
        if (config is not { PlatesConfigPacket: { } plates, LikesConfigPacket: { } likes })
            return;
        SetTiers(CompetitiveEventKind.Plates, plates);
        SetTiers(CompetitiveEventKind.Likes, likes);
    }

    void SetTiers(CompetitiveEventKind kind, CollectionEventConfigPacket packet)
    {
        if (_events.Find(e => e.EventType == kind) is { } found)
            found.Tiers = [.. (packet.levels ?? []).Select(level => new Tier(_rewardsDB.Resolve(level.common), level.events))];
    }
}
