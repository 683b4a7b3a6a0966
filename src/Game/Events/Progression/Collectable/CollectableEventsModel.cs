using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using SVCore;

namespace Game.Events;

using EventConfig = CollectableEventsConfig.EventConfig;

/// <summary>
/// What the player has collected in the like hunt. Levels bring items; beside the menu the player sees how they arrive and are exchanged
/// for steps. What he has earned and not taken when the like hunt ends is kept for him.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class CollectableEventsModel : SeasonModel<EventConfig?>
{
    [InjectMark] readonly CollectableEventSaveData _record = null!;
    [InjectMark] readonly CollectablePrizesData _prizes = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;

    /// <summary>How many steps are reached.</summary>
    public IReadOnlyReactiveValue<int> CurrentTier => _record.CurrentTier;

    public IReadOnlyReactiveValue<int> SavedSeasonNumber => _record.SeasonNumber;

    /// <summary>Items that are not yet exchanged for steps.</summary>
    public IReadOnlyReactiveValue<int> Points => _record.Items;

    /// <summary>Items that were found in levels, and that the player has not seen arriving.</summary>
    public IReadOnlyReactiveValue<int> PendingPoints => _record.PendingItems;

    /// <summary>The player has seen the window of this like hunt.</summary>
    public ReactiveValue<bool> PresentationShown => _record.Presented;

    public ReactiveValue<bool> FirstRewardCollected => _record.HasCollectedRewards;

    public CollectedTiers CollectedTiers { get; private set; } = null!;

    /// <summary>True while something from a like hunt that is over waits for the player.</summary>
    public bool HasPrizes => _prizes.Prizes.Count > 0;

    CollectableEventsConfig Config => _databases.CollectableEventsConfig;

    /// <summary>Adds the likes or the plates of a won level, whichever are being collected.</summary>
    public void AddPointsForLevel(LevelResultState.LevelResult result)
    {
        if (Season.Value.Config is not { EventInfo: { } calendar } running || result.Level < calendar.UnlockedAt)
            return;
        var points = CompetitivePointsRule.GetPoints(LevelResultSummary.From(result), running.EventType);
        AddPoints(Numbers.ToCount(points), GenericOperationSource.LevelCompleted);
    }

    /// <summary>Adds items that the player has yet to see arriving. Without a like hunt they are lost.</summary>
    public void AddPoints(int amount, GenericOperationSource source)
    {
        if (Season.Value.IsActive)
            _record.PendingItems.Value += amount;
    }

    public void ApplyPending()
    {
        _record.Items.Value += _record.PendingItems.Value;
        _record.PendingItems.Value = 0;
    }

    /// <summary>Pays for steps with items. Answers false when they cost nothing, or more than there is.</summary>
    public bool TryAdvance(in CollectableEventsConfig.TierProgress progress)
    {
        if (progress.ItemsSpent == 0 || progress.ToTier == CurrentTier.Value || Points.Value < progress.ItemsSpent)
            return false;
        _record.Items.Value -= progress.ItemsSpent;
        _record.CurrentTier.Value = progress.ToTier;
        return true;
    }

    /// <summary>Hands over what waits for the player. It is forgotten here, so redeem it at once.</summary>
    public List<RewardAmount.ResolvedReward> TakePrizes()
    {
        var prizes = _prizes.Prizes
            .Select(prize => new RewardAmount(_databases.RewardsDB.GetByAlias(prize.Key), new(prize.Value)).Resolve())
            .Where(static prize => prize.Reward != null).ToList();
        _prizes.Prizes.Clear();
        return prizes;
    }

    public override EventSeason<EventConfig?> ComputeSeason()
    {
        if (Config.GetActiveEvent(Now(), Progress) is not { EventInfo: { } entry } running)
            return EventSeason.Empty<EventConfig?>(null, Now, Config.InitialSeasonsDate);
        return EventSeason.FromCalendar<EventConfig?>(running, Now, Config.InitialSeasonsDate, entry);
    }

    protected override void BelongTo(in EventSeason<EventConfig?> season)
    {
        var former = _prizes.Kind.Value;
        var kind = season.Config?.EventType ?? CompetitiveEventKind.Unknown;
        if (kind != former || season.SeasonNumber != _record.SeasonNumber.Value || !season.IsActive)
        {
            if (Config.GetEvent(former) is { } ended)
                Leave(ended);
            if (kind != former && former != CompetitiveEventKind.Unknown)
                _record.Presented.Value = false;
            ComeTo(season);
        }
        if (CurrentTier.Value < 0)
            _record.CurrentTier.Value = 0;   // a damaged record
        _prizes.Kind.Value = kind;
        _record.SeasonNumber.Value = season.SeasonNumber;
    }

    /// <summary>Keeps the prizes of steps that the player could have paid for, and notes how many items he had collected in all.</summary>
    void Leave(EventConfig ended)
    {
        var reached = Math.Max(0, CurrentTier.Value);
        var season = SavedSeasonNumber.Value;
        var items = Points.Value + PendingPoints.Value;
        var progress = ended.ComputeProgress(reached, items);
        for (var tier = progress.FromTier; tier < progress.ToTier; tier++)
            foreach (var reward in ended.ResolveTierRewards(ended.GetTierInfo(tier + 1), season))
                KeepPrize(reward);
        items += ended.AllTiers.Take(reached).Sum(static tier => tier.ItemsNeeded);
        if (items > 0)
            _prizes.Left[NameOf(ended, season)] = items;
    }

    void KeepPrize(RewardAmount.ResolvedReward reward)
    {
        if (reward.Reward is { Alias: var name })
            _prizes.Prizes[name] = _prizes.Prizes.GetValueOrDefault(name) + reward.Amount.Value;
    }

    /// <summary>
    /// Lets the player begin anew. When his clock has brought him to this season before, he goes on there: he has had the prizes of all
    /// steps that he could pay for.
    /// </summary>
    void ComeTo(in EventSeason<EventConfig?> season)
    {
        var running = season.IsActive ? season.Config : null;
        var items = running == null ? 0 : TakeLeftItems(NameOf(running, season.SeasonNumber));
        var progress = running?.ComputeProgress(0, items) ?? default;
        _record.Items.Value = items - progress.ItemsSpent;
        _record.PendingItems.Value = 0;
        _record.CurrentTier.Value = progress.ToTier;
        _record.HasCollectedRewards.Value = progress.ToTier > 0;
        CollectedTiers.Clear();
        for (var tier = 0; tier < progress.ToTier; tier++)
            CollectedTiers.MarkCollected(tier);
    }

    int TakeLeftItems(string season)
    {
        var items = _prizes.Left.GetValueOrDefault(season);
        _prizes.Left.Remove(season);
        return items;
    }

    static string NameOf(EventConfig collection, int season) => $"{collection.EventType} {season}";

    protected override void OnStart()
    {
        CollectedTiers = new(_record.CollectedTiers);
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => OnChanged());
        base.OnStart();
    }
}
