using System.Threading;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using Services.Ads;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>
/// Knows the player's plan: whether advertisements come between levels, and whether he has to watch any for what they bring. He is
/// offered a quieter plan once, and only when it would spare him something.
/// </summary>
public sealed class MonetizationPlanContext : BaseDataContext
{
    [InjectMark] readonly AdsManager _ads = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly JSONDatabasesContext _levels = null!;
    [InjectMark] readonly PlayerModel _playerModel = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly UnaskedWindowsContext _unasked = null!;

    readonly ReactiveValue<MonetizationPlan> _plan = new();
    readonly ReactiveValue<bool> _isOfferAvailable = new();
    RewardAmount.ResolvedReward? _extraReward;
    bool _isAdScheduled;   // a level was won since the last advertisement

    /// <summary>True when this build shows advertisements between levels.</summary>
    public static bool HasInterstitials => AdsSettings.Instance?.Mediation?.InterstitialUnitId is { Length: > 0 };

    /// <summary>The player's plan: the better one of what he has bought and what the server gives him.</summary>
    public IReadOnlyReactiveValue<MonetizationPlan> ObservePlan => _plan;

    public IReadOnlyReactiveValue<bool> ObserveOfferAvailability => _isOfferAvailable;

    /// <summary>The coins that come with the largest plan.</summary>
    public RewardAmount.ResolvedReward GetExtraReward => _extraReward ??= MakeExtraReward();

    static DatabasesContext Databases => GetContext<DatabasesContext>();

    static RewardAmount.ResolvedReward MakeExtraReward()
    {
        var coins = (int)Databases.FormulasEvaluator.Evaluate(FormulaId.CoinsForPremium);
        return new RewardAmount(Databases.RewardsDB.GetCurrencyReward(CurrencyTypeEnum.Soft), new(coins)).Resolve();
    }

    /// <summary>The lot that sells a plan; none for the plan that everybody has.</summary>
    public static ITradeLot? GetOfferLot(MonetizationPlan plan) => plan switch
    {
        MonetizationPlan.NoAds => Databases.TradesDB.GetSpecialLot(TradeKind.NoAdsPlan),
        MonetizationPlan.Premium => Databases.TradesDB.GetSpecialLot(TradeKind.PremiumPlan),
        _ => null,
    };

    /// <summary>Offers the player a quieter plan, unless he has seen the offer before. Ends when he has chosen.</summary>
    public async Task ShowOfferAsync(CancellationToken token = default)
    {
        if (!_isOfferAvailable.Value || _playerModel.PlanOfferShows > 0)
            return;
        await Wait.While(static () => CoreHub.States.IsBusy, token);
        SetStateData<NoAdsOfferState>(new NoAdsOfferState.StateData());
        _unasked.Open(static () => OpenState<NoAdsOfferState>());
        await CoreHub.States.WaitForState<NoAdsOfferState>(token);
        await Wait.While(static () => CoreHub.States.HaveStateOnStack<NoAdsOfferState>(), token);   // the store may come over it
        _playerModel.SetPlanOfferShows(Math.Max(1, _levels.LevelsJDB.NumberToLinearIndex(_progress.Current.Value)));
    }

    /// <summary>Shows a single advertisement after won levels, however many they were.</summary>
    public void ShowInterstitial()
    {
        if (!_isAdScheduled || _plan.Value != MonetizationPlan.Free)
            return;
        if (!IsUnlocked(CalendarFeatureNames.InterstitialAds, _progress.Current.Value))
            return;
        _isAdScheduled = false;
        _ads.ShowInterstitialVideo();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _playerModel.MonetizationPlan
            .CombineLatest(AppServicesHost.RemoteValues.PlanOnStart, static (bought, given) => bought > given ? bought : given)
            .Subscribe(plan => _plan.Value = plan).AddTo(OnDeactivateDisposables);
        _plan.Subscribe(plan => _ads.SetFreeAds(plan == MonetizationPlan.Premium)).AddTo(OnDeactivateDisposables);
        _plan.CombineLatest(_progress.Current, IsOfferAvailable)
            .Subscribe(isAvailable => _isOfferAvailable.Value = isAvailable).AddTo(OnDeactivateDisposables);
        _events.OnLevelCompleted.AddListener(result => { _isAdScheduled |= result.IsCompleted; }).AddTo(OnDeactivateDisposables);
    }

    static bool IsOfferAvailable(MonetizationPlan plan, LevelId level) =>
        plan == MonetizationPlan.Free && IsUnlocked(CalendarFeatureNames.NoAdsOffer, level);

    static bool IsUnlocked(string feature, LevelId level) => Databases.CalendarEventsConfig.IsUnlocked(feature, level);
}
