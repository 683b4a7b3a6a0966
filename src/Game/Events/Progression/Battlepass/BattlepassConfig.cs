using System.Linq;
using Engine;
using Game.Config;
using Game.Progression;

namespace Game.Events;

/// <summary>The season menu: what each step of it gives, and what it takes to get there.</summary>
public sealed class BattlepassConfig : Asset
{
    static readonly XorShiftRandom _random = new();

    [Authored] List<int> _medalsPerLevelRetries = [];
    [Authored] RewardsDB _rewardsDB = null!;
    [Authored] Sprite? _goldenBox, _commonBox;
    [Authored] List<RewardEffectConfig> _premiumEffects = [];
    List<Level> _levels = [];

    /// <summary>A step of the season menu.</summary>
    /// <param name="MedalsNeeded">Counted from the step before.</param>
    public sealed record Level(IReadOnlyList<RewardAmount> CommonRewards, IReadOnlyList<RewardAmount> PremiumRewards, int MedalsNeeded);

    /// <summary>A step with its number.</summary>
    /// <param name="Number">Counted from 1; 0 when there is no such step, and then it has no rewards and needs no medals.</param>
    public sealed record TierInfo(
        int Number, int MedalsNeeded, IReadOnlyList<RewardAmount> CommonRewards, IReadOnlyList<RewardAmount> PremiumRewards)
    {
        public static readonly TierInfo None = new(0, 0, [], []);

        public IReadOnlyList<RewardAmount> GetRewards(bool isGolden) => isGolden ? PremiumRewards : CommonRewards;
    }

    /// <summary>How far some medals lead: from so many steps that are reached to so many.</summary>
    public readonly record struct TierProgress(int FromTier, int ToTier, int MedalsSpent);

    /// <summary>What the golden side gives of one kind in all steps together.</summary>
    public sealed record PremiumRewardGroup(Sprite? Icon, string Name, int Total, string TotalText);

    /// <summary>What more medals buy after the last step.</summary>
    public RewardAmount[] FinalRewards { get; private set; } = [];

    public DateTime InitialSeasonsDate { get; private set; }

    /// <summary>When the season menu opens; none when the calendar does not know it.</summary>
    public CalendarEventConfig? EventInfo { get; private set; }

    /// <summary>The box in which several golden rewards lie.</summary>
    public Sprite? GoldenBoxIcon => _goldenBox;

    /// <summary>The box in which several free rewards lie.</summary>
    public Sprite? CommonBoxIcon => _commonBox;

    /// <summary>Advantages that last as long as the golden side is open.</summary>
    public IReadOnlyList<RewardEffectConfig> PremiumEffects => _premiumEffects;

    public int Count => _levels.Count;

    public IReadOnlyList<Level> Levels => _levels;

    public IEnumerable<TierInfo> AllTiers => Enumerable.Range(1, Count).Select(GetTierInfo);

    /// <summary>How many medals a level gives that was won at the first try, at the second, and so on.</summary>
    public IReadOnlyList<int> MedalsPerAttempt => _medalsPerLevelRetries;

    /// <summary>How many medals a level gives that was won at this try, counted from 1.</summary>
    public int GetMedalsForAttempt(int attempt) =>
        _medalsPerLevelRetries.Count == 0 ? 0 : _medalsPerLevelRetries[Math.Clamp(attempt - 1, 0, _medalsPerLevelRetries.Count - 1)];

    /// <param name="number">Counted from 1.</param>
    public TierInfo GetTierInfo(int number)
    {
        if (number < 1 || number > Count)
            return TierInfo.None;
        var level = _levels[number - 1];
        return new(number, level.MedalsNeeded, level.CommonRewards, level.PremiumRewards);
    }

    /// <summary>Takes step after step, as long as the medals are enough for the next one.</summary>
    /// <param name="tier">How many steps are reached.</param>
    public TierProgress ComputeProgress(int tier, int medals)
    {
        var reached = tier;
        var spent = 0;
        while (reached < Count && medals - spent >= _levels[reached].MedalsNeeded)
            spent += _levels[reached++].MedalsNeeded;
        return new(tier, reached, spent);
    }

    /// <summary>Draws what a step gives. That stays the same for the whole season.</summary>
    public List<RewardAmount.ResolvedReward> ResolveTierRewards(TierInfo tier, int season, bool isGolden)
    {
        _random.Reseed(unchecked((uint)(season * 1000 + tier.Number * 10 + (isGolden ? 1 : 0))));
        return tier.GetRewards(isGolden).Resolve(_random);
    }

    /// <summary>
    /// Draws what medals buy after the last step, which stays the same for the whole season: one of the final rewards or, when there are
    /// none, something of the golden side.
    /// </summary>
    public RewardAmount.ResolvedReward? ResolveFinalReward(int season)
    {
        _random.Reseed(unchecked((uint)season));
        var choice = FinalRewards.Length > 0 ? FinalRewards : GetTierInfo(_random.NextInt(0, Count - 1)).PremiumRewards;
        return choice.Count == 0 ? null : choice[_random.NextInt(0, choice.Count)].Resolve(_random);
    }

    /// <summary>Sums up the golden side, in the order of its steps.</summary>
    /// <param name="first">How many steps to leave out.</param>
    /// <param name="end">The number of the last step that counts.</param>
    public IReadOnlyList<PremiumRewardGroup> GetPremiumRewardGroups(int first, int end) =>
    [
        .. _levels.Take(end).Skip(first).SelectMany(static level => level.PremiumRewards)
            .GroupBy(static reward => reward.GroupIcon).Select(SumUp),
    ];

    static PremiumRewardGroup SumUp(IGrouping<Sprite?, RewardAmount> group)
    {
        var total = group.Sum(static reward => reward.AmountRange.Roll().Value);
        return new(group.Key, group.First().LocalizedName.Get(), total, group.First().TextOf(total));
    }

    public void ApplyGameConfig(GameConfig config, CalendarEventsConfig calendar)
    {
        InitialSeasonsDate = calendar.InitialSeasonsDate;
        EventInfo = calendar.TryGetEvent(CalendarFeatureNames.Battlepass, out var entry) ? entry : null;
        if (config.BattlePassConfigPacket is not { } packet)
            return;
        var levels = packet.levels ?? [];
        _levels = [.. levels.Select(level => new Level(_rewardsDB.Resolve(level.common), _rewardsDB.Resolve(level.premium), level.events))];
        _medalsPerLevelRetries = [.. packet.medalsPerLevelRetries ?? []];
        FinalRewards = _rewardsDB.Resolve(packet.finalRewards);
    }
}
