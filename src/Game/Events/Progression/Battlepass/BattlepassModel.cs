using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using Game.Progression;
using SVCore;

namespace Game.Events;

/// <summary>
/// The player's way through the season menu. A season that he has begun is his until he has seen its end, however late he
/// comes back: only then does <see cref="CompleteSeason"/> lead into the one that runs.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class BattlepassModel : BaseModel
{
    [InjectMark] readonly BattlepassSaveData _record = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    /// <summary>A golden ticket that comes when no more than so many days are left pays for the next season, too.</summary>
    public const int TicketDaysThreshold = 5;

    const int UsualMedalsPerExtraReward = 10;

    readonly ReactiveValue<EventSeason<BattlepassConfig>> _season = new();
    readonly SerialDisposable _nextRefresh = new();

    public IReadOnlyReactiveValue<EventSeason<BattlepassConfig>> Season => _season;

    /// <summary>The steps whose free rewards the player has taken.</summary>
    public CollectedTiers FreeRewardsCollected { get; private set; } = null!;

    /// <summary>The steps whose golden rewards the player has taken.</summary>
    public CollectedTiers GoldRewardsCollected { get; private set; } = null!;

    /// <summary>The golden side is open.</summary>
    public IReadOnlyReactiveValue<bool> VipActive => _record.VipActive;

    /// <summary>How many steps are reached.</summary>
    public IReadOnlyReactiveValue<int> CurrentTier => _record.CurrentTier;

    /// <summary>The season that the player's progress belongs to; 0 or less for none.</summary>
    public IReadOnlyReactiveValue<int> CurrentSeason => _record.CurrentSeason;

    /// <summary>Medals that are not yet exchanged for steps.</summary>
    public IReadOnlyReactiveValue<int> TotalMedals => _record.TotalMedals;

    /// <summary>Medals that were won in levels, and that the player has not seen being added.</summary>
    public IReadOnlyReactiveValue<int> PendingMedals => _record.PendingMedals;

    /// <summary>The last season that golden tickets pay for.</summary>
    public IReadOnlyReactiveValue<int> PaidSeason => _record.PaidSeason;

    /// <summary>How many medals an extra reward costs after the last step.</summary>
    public int MedalsPerExtraReward { get; private set; } = UsualMedalsPerExtraReward;

    public bool IsSeasonEnded => Season.Value.HasEnded;

    /// <summary>True when every step is reached.</summary>
    public bool IsComplete => CurrentTier.Value >= Config.Count;

    public int ExtraRewardCount => IsComplete ? TotalMedals.Value / MedalsPerExtraReward : 0;

    /// <summary>The player's golden tickets: one for each season that is paid, the present one included.</summary>
    public int GoldenTickets => IsSeasonHeld ? Math.Max(0, PaidSeason.Value - CurrentSeason.Value + 1) : _record.WaitingTickets.Value;

    BattlepassConfig Config => _databases.BattlepassConfig;

    /// <summary>True while the player's progress belongs to a season.</summary>
    bool IsSeasonHeld => CurrentSeason.Value > 0;

    public IObservable<int> ObserveGoldenTickets() =>
        Observable.Merge(PaidSeason, CurrentSeason, _record.WaitingTickets).Select(_ => GoldenTickets);

    public bool IsTierReached(int number) => CurrentTier.Value >= number;

    public bool IsCollected(bool isGolden, int number) => Collected(isGolden).IsCollected(number - 1);

    /// <summary>True while rewards lie on that side for the player. On the golden side they also do so before it is open.</summary>
    public bool HasRewardsToCollect(bool isGolden) =>
        !Season.Value.IsEmpty && (GetTiersToCollect(isGolden).Any() || (isGolden && ExtraRewardCount > 0));

    /// <summary>The steps that are reached and whose rewards of that side still lie there.</summary>
    public IEnumerable<BattlepassConfig.TierInfo> GetTiersToCollect(bool isGolden) =>
        Config.AllTiers.TakeWhile(tier => IsTierReached(tier.Number)).Where(tier => !IsCollected(isGolden, tier.Number));

    /// <summary>Adds medals that the player has yet to see arriving. Without a season they are lost.</summary>
    public void AddMedals(int medals, GenericOperationSource reason)
    {
        if (Season.Value.IsActive)
            _record.PendingMedals.Value += medals;
    }

    /// <param name="attempt">How many tries it took, this one included.</param>
    public void AddMedalsForLevel(LevelId level, int attempt)
    {
        if (Config.EventInfo is { } entry && level >= entry.UnlockedAt)
            AddMedals(Config.GetMedalsForAttempt(attempt), GenericOperationSource.LevelCompleted);
    }

    public void ApplyPendingMedals()
    {
        _record.TotalMedals.Value += PendingMedals.Value;
        _record.PendingMedals.Value = 0;
    }

    /// <summary>Exchanges medals for as many steps as they are enough for. False when that is none.</summary>
    public bool TryTierUp(out BattlepassConfig.TierProgress progress)
    {
        progress = Config.ComputeProgress(CurrentTier.Value, TotalMedals.Value);
        if (progress.ToTier == CurrentTier.Value)
            return false;
        _record.TotalMedals.Value -= progress.MedalsSpent;
        _record.CurrentTier.Value = progress.ToTier;
        return true;
    }

    /// <summary>
    /// Gives the player the rewards of a step. None when he has had them, has not come so far, or the golden side is closed to him.
    /// </summary>
    public IReadOnlyList<RewardAmount.ResolvedReward> CollectTier(BattlepassConfig.TierInfo tier, bool isGolden)
    {
        if (tier.Number < 1 || !IsTierReached(tier.Number) || IsCollected(isGolden, tier.Number) || (isGolden && !VipActive.Value))
            return [];
        var rewards = Config.ResolveTierRewards(tier, CurrentSeason.Value, isGolden);
        Collected(isGolden).MarkCollected(tier.Number - 1);
        rewards.Redeem(GenericOperationSource.Battlepass);
        return rewards;
    }

    /// <summary>Exchanges medals for one extra reward, and gives it to the player. None when he has no claim to it.</summary>
    public RewardAmount.ResolvedReward? ConsumeExtraReward()
    {
        if (!VipActive.Value || ExtraRewardCount < 1 || Config.ResolveFinalReward(CurrentSeason.Value) is not { } reward)
            return null;
        _record.TotalMedals.Value -= MedalsPerExtraReward;
        reward.Redeem(GenericOperationSource.Battlepass);
        return reward;
    }

    /// <summary>Gives the player everything that still lies there for him, and ends his season.</summary>
    public IReadOnlyList<RewardAmount.ResolvedReward> CollectAllAndComplete()
    {
        var rewards = ResolveRewardsToCollect(isGolden: false).ToList();
        if (VipActive.Value)
            rewards.AddRange(ResolveRewardsToCollect(isGolden: true));
        if (VipActive.Value && ExtraRewardCount > 0 && Config.ResolveFinalReward(CurrentSeason.Value) is { } extra)
            rewards.Add(extra.Multiply(ExtraRewardCount));
        rewards = BattlepassRewardCollector.Merge(rewards);
        CompleteSeason(GenericOperationSource.Battlepass);
        rewards.Redeem(GenericOperationSource.Battlepass);
        return rewards;
    }

    IEnumerable<RewardAmount.ResolvedReward> ResolveRewardsToCollect(bool isGolden) =>
        GetTiersToCollect(isGolden).SelectMany(tier => Config.ResolveTierRewards(tier, CurrentSeason.Value, isGolden));

    public void SetVipActive(bool isActive, GenericOperationSource reason) => _record.VipActive.Value = isActive;

    public void AddGoldenTickets(int amount, GenericOperationSource reason)
    {
        if (!IsSeasonHeld)
            _record.WaitingTickets.Value += amount;
        else if (PaidSeason.Value >= CurrentSeason.Value)
            _record.PaidSeason.Value += amount;
        else
        {
            var daysLeft = Season.Value.DurationDays - Season.Value.DaysPassed;
            _record.PaidSeason.Value = CurrentSeason.Value + amount - (daysLeft > TicketDaysThreshold ? 1 : 0);
        }
    }

    public void SetGoldenTickets(int balance, GenericOperationSource reason)
    {
        if (IsSeasonHeld)
            _record.PaidSeason.Value = balance + CurrentSeason.Value - 1;
        else
            _record.WaitingTickets.Value = balance;
    }

    /// <summary>Lets the player's progress belong to another season, for developers.</summary>
    public void SetCurrentSeason(int number)
    {
        _record.CurrentSeason.Value = number;
        Refresh();
    }

    /// <summary>
    /// Ends the player's season after he has seen its end. What he has not taken is gone, and the season that runs now begins for him: with
    /// its golden side open, if a ticket pays for that season, too.
    /// </summary>
    public void CompleteSeason(GenericOperationSource reason)
    {
        if (IsSeasonHeld)
            _record.CompletedSeasons.Add(CurrentSeason.Value);
        _record.CurrentSeason.Value = 0;
        _record.ClearProgress();
        Refresh();
        SetVipActive(IsSeasonHeld && GoldenTickets > 0, reason);
    }

    /// <summary>Looks up which season is the player's.</summary>
    public void Refresh()
    {
        if (CurrentTier.Value < 0)
            _record.CurrentTier.Value = 0;   // a damaged record
        if (FindHeldSeason() is { IsEmpty: false } held)
        {
            _season.Value = held;
            return;
        }
        _nextRefresh.Disposable = null;
        if (Config.EventInfo is { } entry && _progress.HasReached(entry.UnlockedAt))
        {
            _season.Value = FindNextSeason();
            _nextRefresh.Disposable = CoreHub.Time.Schedule(_season.Value.NextRefresh, Refresh);
        }
        else
            _season.Value = EmptySeason;
        _record.CurrentSeason.Value = _season.Value.SeasonNumber;
        UseWaitingTickets();
    }

    /// <summary>
    /// The season that the player has begun. One that lies far ahead was begun by a clock that was wrong: what he has reached there counts
    /// for the season that really runs. The next season stays his, so that setting the clock back for some days costs him nothing.
    /// </summary>
    EventSeason<BattlepassConfig> FindHeldSeason()
    {
        if (CurrentSeason.Value is <= 0 or > EventSeason.LastNumber)
            return EmptySeason;
        var season = SeasonOf(CurrentSeason.Value);
        return season.Start <= CoreHub.Time.Now.AddMonths(1) ? season : EmptySeason;
    }

    /// <summary>
    /// The season that runs now. When a clock that was ahead has brought the player to its end before, the next one begins early for him.
    /// </summary>
    EventSeason<BattlepassConfig> FindNextSeason()
    {
        var season = SeasonOf(-1);
        while (_record.CompletedSeasons.Contains(season.SeasonNumber))
            season = SeasonOf(season.SeasonNumber + 1);
        return season;
    }

    void UseWaitingTickets()
    {
        var waiting = _record.WaitingTickets.Value;
        if (!IsSeasonHeld || waiting <= 0)
            return;
        _record.WaitingTickets.Value = 0;
        AddGoldenTickets(waiting, GenericOperationSource.Battlepass);
    }

    /// <param name="number">-1 for the season that runs now.</param>
    EventSeason<BattlepassConfig> SeasonOf(int number) => Config.EventInfo is { } entry
        ? EventSeason.FromCalendar(Config, static () => CoreHub.Time.Now, Config.InitialSeasonsDate, entry, number)
        : EmptySeason;

    EventSeason<BattlepassConfig> EmptySeason =>
        EventSeason.Empty<BattlepassConfig>(null!, static () => CoreHub.Time.Now, Config.InitialSeasonsDate);

    CollectedTiers Collected(bool isGolden) => isGolden ? GoldRewardsCollected : FreeRewardsCollected;

    protected override void OnStart()
    {
        FreeRewardsCollected = new(_record.FreeRewards);
        GoldRewardsCollected = new(_record.GoldRewards);
        var medals = _databases.FormulasEvaluator.EvaluateOrDefault(FormulaId.BattlepassVictoriesForReward, UsualMedalsPerExtraReward);
        MedalsPerExtraReward = Math.Max(1, (int)Math.Round(medals));
        Refresh();
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => OnChanged());
        _progress.Current.Subscribe(_ => Refresh());
        CoreHub.Events.OnGameEngineStart.AddListener(() => VipActive.Subscribe(ApplyPremiumEffects));
    }

    void ApplyPremiumEffects(bool isActive)
    {
        foreach (var effect in Config.PremiumEffects)
            if (isActive)
                effect.Activate(GenericOperationSource.Battlepass);
            else
                effect.Deactivate(GenericOperationSource.Battlepass);
    }

    protected override void OnRefresh() => Refresh();

    protected override void OnEndReplaceData() => Refresh();

    protected override void OnReset() => _record.ResetToDefaults();
}
