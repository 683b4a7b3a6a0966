using System.Threading;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Services.Ads;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>
/// Knows how quiet the player has it: whether advertisements come between levels, and whether he has to watch films for what they bring. He is offered a
/// quieter plan once, and only when there is something that it would spare him.
/// </summary>
public sealed class MonetizationPlanContext : BaseDataContext
{
    [InjectMark] readonly AdsManager _ads = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly JSONDatabasesContext _levels = null!;
    [InjectMark] readonly PlayerModel _playerModel = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    readonly ReactiveValue<MonetizationPlan> _plan = new();
    readonly ReactiveValue<bool> _isOfferAvailable = new();
    RewardAmount.ResolvedReward? _extraReward;
    bool _isAdScheduled;   // a level was won since the last one

    /// <summary>Advertisements can come between levels at all.</summary>
    public static bool HasInterstitials => AdsSettings.Instance?.Mediation?.InterstitialUnitId is { Length: > 0 };

    /// <summary>The better one of what the player has bought and what he was given from afar.</summary>
    public IReadOnlyReactiveValue<MonetizationPlan> ObservePlan => _plan;

    public IReadOnlyReactiveValue<bool> ObserveOfferAvailability => _isOfferAvailable;

    /// <summary>Coins that come with the largest plan.</summary>
    public RewardAmount.ResolvedReward GetExtraReward => _extraReward ??= new RewardAmount(Databases.RewardsDB.GetCurrencyReward(CurrencyTypeEnum.Soft),
        new((int)Databases.FormulasEvaluator.Evaluate(FormulaId.CoinsForPremium))).Resolve();

    static DatabasesContext Databases => GetContext<DatabasesContext>();

    /// <summary>Nothing for the plan that everybody has.</summary>
    public static ITradeLot? GetOfferLot(MonetizationPlan plan) => plan switch
    {
        MonetizationPlan.NoAds => Databases.TradesDB.GetSpecialLot(TradeKind.NoAdsPlan),
        MonetizationPlan.Premium => Databases.TradesDB.GetSpecialLot(TradeKind.PremiumPlan),
        _ => null,
    };

    /// <summary>Ends when the player has chosen. Who has seen the offer does not see it again by itself.</summary>
    public async Task ShowOfferAsync(CancellationToken token = default)
    {
        if (!_isOfferAvailable.Value || _playerModel.PlanOfferShows > 0)
            return;
        await Wait.While(static () => CoreHub.States.IsBusy, token);
        SetStateData<NoAdsOfferState>(new NoAdsOfferState.StateData());
        SwitchState<NoAdsOfferState>(addToStack: true);
        await CoreHub.States.WaitForState<NoAdsOfferState>(token);
        await Wait.While(static () => CoreHub.States.HaveStateOnStack<NoAdsOfferState>(), token);   // the store may come over it
        _playerModel.SetPlanOfferShows(Math.Max(1, _levels.LevelsJDB.NumberToLinearIndex(_progress.Current.Value)));
    }

    /// <summary>One after won levels, however many they were.</summary>
    public void ShowInterstitial()
    {
        if (!_isAdScheduled || _plan.Value != MonetizationPlan.Free || !IsUnlocked(CalendarFeatureNames.InterstitialAds, _progress.Current.Value))
            return;
        _isAdScheduled = false;
        _ads.ShowInterstitialVideo();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _playerModel.MonetizationPlan.CombineLatest(AppServicesHost.RemoteValues.PlanOnStart, static (bought, given) => bought > given ? bought : given)
            .Subscribe(plan => _plan.Value = plan).AddTo(OnDeactivateDisposables);
        _plan.Subscribe(plan => _ads.SetFreeAds(plan == MonetizationPlan.Premium)).AddTo(OnDeactivateDisposables);
        _plan.CombineLatest(_progress.Current, static (plan, level) => plan == MonetizationPlan.Free && IsUnlocked(CalendarFeatureNames.NoAdsOffer, level))
            .Subscribe(isAvailable => _isOfferAvailable.Value = isAvailable).AddTo(OnDeactivateDisposables);
        _events.OnLevelCompleted.AddListener(result => { _isAdScheduled |= result.IsCompleted; }).AddTo(OnDeactivateDisposables);
    }

    static bool IsUnlocked(string feature, LevelId level) => Databases.CalendarEventsConfig.IsUnlocked(feature, level);
}
