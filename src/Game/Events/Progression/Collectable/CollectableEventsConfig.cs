using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;

namespace Game.Events;

/// <summary>The like hunts: what is collected in levels, and what it is exchanged for.</summary>
public sealed class CollectableEventsConfig : Asset
{
    static readonly XorShiftRandom _random = new();

    [Authored] RewardsDB _rewardsDB = null!;
    [Authored] List<EventConfig> _events = [];
    CalendarEventsConfig _calendar = null!;

    /// <summary>A step of a like hunt.</summary>
    /// <param name="ItemsNeeded">Counted from the step before.</param>
    public sealed record Tier(IReadOnlyList<RewardAmount> Rewards, int ItemsNeeded);

    /// <summary>A step with its number.</summary>
    /// <param name="Number">Counted from 1; 0 when there is no such step.</param>
    public readonly record struct TierInfo(int Number, int ItemsNeeded, IReadOnlyList<RewardAmount> Rewards)
    {
        public static readonly TierInfo None = new(0, 0, []);

        public bool IsNone => Number == 0;
    }

    /// <summary>How far a number of items leads.</summary>
    /// <param name="ToTier">The first step that they do not reach, counted from 0.</param>
    public readonly record struct TierProgress(int FromTier, int ToTier, int ItemsSpent);

    [Authored]
    public sealed class EventConfig
    {
        /// <summary>What the player collects.</summary>
        public CompetitiveEventKind EventType;

        public Sprite? EventIcon, CommonBoxIcon, PresentBackground, IdleBackground;

        public IReadOnlyList<Tier> Tiers { get; internal set; } = [];

        /// <summary>When this like hunt runs; none before it has run for the first time.</summary>
        public CalendarEventConfig? EventInfo { get; internal set; }

        public IEnumerable<TierInfo> AllTiers => Enumerable.Range(1, Tiers.Count).Select(GetTierInfo);

        /// <param name="number">Counted from 1.</param>
        public TierInfo GetTierInfo(int number)
        {
            if (number < 1 || number > Tiers.Count)
                return TierInfo.None;
            var tier = Tiers[number - 1];
            return new(number, tier.ItemsNeeded, tier.Rewards);
        }

        /// <summary>Takes step after step, as long as the items are enough for the next one.</summary>
        /// <param name="tier">How many steps are reached.</param>
        public TierProgress ComputeProgress(int tier, int items)
        {
            var reached = tier;
            var spent = 0;
            while (reached < Tiers.Count && items - spent >= Tiers[reached].ItemsNeeded)
                spent += Tiers[reached++].ItemsNeeded;
            return new(tier, reached, spent);
        }

        /// <summary>Draws what a step gives. That stays the same for the whole season.</summary>
        public List<RewardAmount.ResolvedReward> ResolveTierRewards(in TierInfo tier, int season)
        {
            _random.Reseed(unchecked((uint)(tier.Number + 100 * season)));
            return tier.Rewards.Resolve(_random);
        }

        /// <summary>The picture of what a step gives. Several rewards lie in a box.</summary>
        public Sprite? GetRewardIcon(in TierInfo tier) => tier.Rewards.Count == 1 ? tier.Rewards[0].Icon : CommonBoxIcon;
    }

    public DateTime InitialSeasonsDate { get; private set; }

    /// <summary>All like hunts, in the order in which they are asked whether they run.</summary>
    public IReadOnlyList<EventConfig> Events => _events;

    public int GetTierCount(CompetitiveEventKind kind) => GetEvent(kind)?.Tiers.Count ?? 0;

    public EventConfig? GetEvent(CompetitiveEventKind kind) => _events.Find(e => e.EventType == kind);

    /// <summary>The like hunt that runs now, if there is one and the player has come far enough for it.</summary>
    public EventConfig? GetActiveEvent(DateTime now, ProgressModel progress)
    {
        foreach (var candidate in _events)
        {
            if (!_calendar.TryGetEvent(CalendarFeatureNames.Collectable(candidate.EventType), out var entry))
                continue;
            if (!progress.HasReached(entry.UnlockedAt) || !entry.IsActiveOn(now, InitialSeasonsDate))
                continue;
            candidate.EventInfo = entry;
            return candidate;
        }
        return null;
    }

    /// <summary>Takes over a new configuration. The steps of both like hunts change together, or not at all.</summary>
    public void ApplyGameConfig(GameConfig config, CalendarEventsConfig calendar)
    {
        _calendar = calendar;
        InitialSeasonsDate = calendar.InitialSeasonsDate;
        if (config is not { PlatesConfigPacket: { } plates, LikesConfigPacket: { } likes })
            return;
        SetTiers(CompetitiveEventKind.Plates, plates);
        SetTiers(CompetitiveEventKind.Likes, likes);
    }

    void SetTiers(CompetitiveEventKind kind, CollectionEventConfigPacket packet)
    {
        if (GetEvent(kind) is { } found)
            found.Tiers = [.. (packet.levels ?? []).Select(level => new Tier(_rewardsDB.Resolve(level.common), level.events))];
    }
}
