using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using SVCore;
using Varnholt.Tools;

namespace Game.Events;

using EventConfig = CollectableEventsConfig.EventConfig;

/// <summary>
/// What the player has collected for the running event. Levels bring items, the event's widget shows how they arrive and exchanges
/// them for steps. What he has earned and not taken when the event ends is kept for him.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class CollectableEventsModel : SeasonModel<EventConfig?>
{
    CollectableEventSaveData _record = null!;
    CollectablePrizesData _prizes = null!;
    CollectableEventsConfig _config = null!;
    RewardsDB _rewards = null!;
    ProgressModel _progress = null!;

    /// <summary>The steps that are reached; also the next one, counted from 0.</summary>
    public IReadOnlyReactiveValue<int> CurrentTier => _record.CurrentTier;

    public IReadOnlyReactiveValue<int> SavedSeasonNumber => _record.SeasonNumber;

    /// <summary>Not yet exchanged for a step.</summary>
    public IReadOnlyReactiveValue<int> Points => _record.Items;

    /// <summary>The player has still to see them arrive.</summary>
    public IReadOnlyReactiveValue<int> PendingPoints => _record.PendingItems;

    /// <summary>He has seen the window of this event.</summary>
    public ReactiveValue<bool> PresentationShown => _record.Presented;

    public ReactiveValue<bool> FirstRewardCollected => _record.HasCollectedRewards;

    public CollectedTiers CollectedTiers { get; private set; } = null!;

    /// <summary>Something from an event that is over waits for the player.</summary>
    public bool HasPrizes => _prizes.Prizes.Count > 0;

    /// <summary>A won level brings its likes or its plates, whichever are being collected.</summary>
    public void AddPointsForLevel(LevelResultState.LevelResult result)
    {
        if (Season.Value.Config is { EventInfo: { } calendar } running && result.Level >= calendar.UnlockedAt)
            AddPoints(Numbers.ToCount(CompetitivePointsRule.GetPoints(LevelResultSummary.From(result), running.EventType)), GenericOperationSource.LevelCompleted);
    }

    /// <summary>Without an event they are lost.</summary>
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

    /// <summary>Pays for the steps; false when they cost nothing, or more than there is.</summary>
    public bool TryAdvance(in CollectableEventsConfig.TierProgress progress)
    {
        if (progress.ItemsSpent == 0 || progress.ToTier == CurrentTier.Value || Points.Value < progress.ItemsSpent)
            return false;
        _record.Items.Value -= progress.ItemsSpent;
        _record.CurrentTier.Value = progress.ToTier;
        return true;
    }

    /// <summary>Hands them over, once. Redeem them at once.</summary>
    public List<RewardAmount.ResolvedReward> TakePrizes()
    {
        var prizes = _prizes.Prizes.Select(prize => new RewardAmount(_rewards.GetByAlias(prize.Key), new(prize.Value)).Resolve())
            .Where(static prize => prize.Reward != null).ToList();
        _prizes.Prizes.Clear();
        return prizes;
    }

    public override EventSeason<EventConfig?> ComputeSeason() => _config.GetActiveEvent(Now(), _progress) is { EventInfo: { } entry } running
        ? EventSeason.FromCalendar<EventConfig?>(running, Now, _config.InitialSeasonsDate, entry)
        : EventSeason.Empty<EventConfig?>(null, Now, _config.InitialSeasonsDate);

    protected override void BelongTo(in EventSeason<EventConfig?> season)
    {
        var kind = season.Config?.EventType ?? CompetitiveEventKind.Unknown;
        if (kind != _prizes.Kind.Value || season.SeasonNumber != _record.SeasonNumber.Value || !season.IsActive)
        {
            if (_config.GetEvent(_prizes.Kind.Value) is { } ended)
                Leave(ended);
            if (kind != _prizes.Kind.Value && _prizes.Kind.Value != CompetitiveEventKind.Unknown)
                _record.Presented.Value = false;
            ComeTo(season);
        }
        if (CurrentTier.Value < 0)
            _record.CurrentTier.Value = 0;   // a damaged record
        (_prizes.Kind.Value, _record.SeasonNumber.Value) = (kind, season.SeasonNumber);
    }

    /// <summary>Items that had paid for a step were not collected in vain.</summary>
    void Leave(EventConfig ended)
    {
        var (reached, season, items) = (Math.Max(0, CurrentTier.Value), SavedSeasonNumber.Value, Points.Value + PendingPoints.Value);
        var progress = ended.ComputeProgress(reached, items);
        for (var tier = progress.FromTier; tier < progress.ToTier; tier++)
            foreach (var reward in ended.ResolveTierRewards(ended.GetTierInfo(tier + 1), season))
                if (reward.Reward is { Alias: var name })
                    _prizes.Prizes[name] = _prizes.Prizes.GetValueOrDefault(name) + reward.Amount.Value;
        items += ended.AllTiers.Take(reached).Sum(static tier => tier.ItemsNeeded);
        if (items > 0)
            _prizes.Left[NameOf(ended, season)] = items;
    }

    /// <summary>The player begins anew, unless his clock has brought him here before: then he has had the prizes of the steps that he had paid for.</summary>
    void ComeTo(in EventSeason<EventConfig?> season)
    {
        var (running, items) = (season.IsActive ? season.Config : null, 0);
        if (running != null && _prizes.Left.TryGetValue(NameOf(running, season.SeasonNumber), out items))
            _prizes.Left.Remove(NameOf(running, season.SeasonNumber));
        var progress = running?.ComputeProgress(0, items) ?? default;
        (_record.Items.Value, _record.PendingItems.Value) = (items - progress.ItemsSpent, 0);
        (_record.CurrentTier.Value, _record.HasCollectedRewards.Value) = (progress.ToTier, progress.ToTier > 0);
        CollectedTiers.Clear();
        for (var tier = 0; tier < progress.ToTier; tier++)
            CollectedTiers.MarkCollected(tier);
    }

    static string NameOf(EventConfig collection, int season) => $"{collection.EventType} {season}";

    protected override void OnStart()
    {
        var (contexts, databases) = (CoreHub.ContextManager, CoreHub.ContextManager.Get<DatabasesContext>());
        (_record, _prizes) = (contexts.Get<StorageContext>().Get<CollectableEventSaveData>(), contexts.Get<StorageContext>().Get<CollectablePrizesData>());
        (_config, _rewards, _progress) = (databases.CollectableEventsConfig, databases.RewardsDB, CoreHub.Models.Get<ProgressModel>());
        CollectedTiers = new(_record.CollectedTiers);
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => OnChanged());
        Begin(_progress);
    }
}
