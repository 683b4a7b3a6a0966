using System.Linq;
using System.Reactive.Disposables;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Shop;
using Services.Ads;
using Services.Analytics;
using SVCore;
using Varnholt.Tools.Rx;
using static Services.Analytics.EventParameter;

namespace Game.Startup;

/// <summary>Listens to the game and tells the <see cref="AnalyticsManager"/> how it goes: levels, purchases, lessons, the start.</summary>
public sealed class GameAnalyticsReporter : IDisposable
{
    const double BytesPerMegabyte = 1_000_000;

    readonly CompositeDisposable _subscriptions = [];
    GameEvents _events = null!;
    PlayerModel _player = null!;
    CurrencyModel _currencies = null!;
    ProgressModel _progress = null!;
    CandyEventModel _candies = null!;

    static LevelsJDB Levels => CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;

    public async Task InitAsync()
    {
        ResolveModels();
        await AnalyticsManager.Instance.InitializeAsync();
        if (_subscriptions.IsDisposed)
            return;
        AppServicesHost.GameConfig.Where(static config => config != null)
            .Subscribe(static config => AnalyticsManager.SetBalanceId(config!.Hash))
            .AddTo(_subscriptions);
        AppServicesHost.Network.AccountId.Subscribe(AnalyticsManager.SetUserId).AddTo(_subscriptions);
        CoreHub.ContextManager.Get<PurchaseContext>().ProductsBought.Subscribe(SendPayment).AddTo(_subscriptions);
        _events.OnLoadingComplete.AddListener(SendLoadingTimes).AddTo(_subscriptions);
        _events.OnTutorialStep.AddListener(SendTutorialStep).AddTo(_subscriptions);
        _events.OnVirtualCurrencyPurchase.AddListener(SendVirtualPayment).AddTo(_subscriptions);
        _events.OnLevelStart.AddListener(SendLevelBegin).AddTo(_subscriptions);
        _events.OnLevelCompleted.AddListener(result =>
        {
            SendLevelEnd(result);
            SendLevelSpent(result);
            SendBalance(result);
        }).AddTo(_subscriptions);
        var ads = AdsManager.Instance;
        ads.OnRewardedVideoResult += SendRewardedAdResult;
        ads.OnAdRevenue += SendAdRevenue;
        Disposable.Create(() =>
        {
            ads.OnRewardedVideoResult -= SendRewardedAdResult;
            ads.OnAdRevenue -= SendAdRevenue;
        }).AddTo(_subscriptions);
    }

    public void Dispose() => _subscriptions.Dispose();

    void ResolveModels()
    {
        _events = CoreHub.States.Get<StartState>().Events;
        _player = CoreHub.Models.Get<PlayerModel>();
        _currencies = CoreHub.Models.Get<CurrencyModel>();
        _progress = CoreHub.Models.Get<ProgressModel>();
        _candies = CoreHub.Models.Get<CandyEventModel>();
    }

    /// <summary>The number of a level, counted through all restaurants from 1; 0 for a restaurant without levels.</summary>
    static int GetLinearLevelNumber(LevelId level) => Levels.NumberToLinearIndex(level) + 1;

    /// <summary>The parameters that name a level. Every event of a level begins with them.</summary>
    static EventParameter[] Name(LevelId level) =>
    [
        CreateLong("level_number", level.Level),
        CreateLong("restaurant_number", level.Restaurant),
        CreateLong("linear_id", GetLinearLevelNumber(level)),
    ];

    static void Send(string name, params IReadOnlyList<EventParameter> parameters) =>
        AnalyticsManager.ProcessEvent(new CustomEvent(name, parameters));

    void SendLevelBegin(GameEvents.LevelStartArgs started) =>
        AnalyticsManager.ProcessEvent(new LevelBeginEvent(GetLinearLevelNumber(started.Level), _progress.LevelAttempts));

    void SendLevelEnd(LevelResultState.LevelResult result) => AnalyticsManager.ProcessEvent(new LevelEndEvent(
        GetLinearLevelNumber(result.Level),
        _progress.LevelAttempts,
        result.IsCompleted,
        result.BoostsUsed,
        result.SecondChancesUsed));

    void SendLevelSpent(LevelResultState.LevelResult result)
    {
        var spent = result.SpentValue;
        if (spent is not { Currency: CurrencyTypeEnum.Soft, Amount: > 0 })
            return;
        Send("level_spent",
        [
            .. Name(result.Level),
            CreateBool("win", result.IsCompleted),
            CreateLong("attempt", _progress.LevelAttempts),
            CreateLong("gold", spent.Amount),
        ]);
    }

    void SendBalance(LevelResultState.LevelResult result) => Send("balance",
    [
        .. Name(result.Level),
        CreateLong("session_number", _player.LaunchCount),
        CreateLong("lives", _player.Lives.Value),
        CreateLong("streak", _candies.WinStreak.Value),
        Balance("soft", CurrencyTypeEnum.Soft),
        Balance("hard", CurrencyTypeEnum.Hard),
        Balance("golden_ticket", CurrencyTypeEnum.GoldenTicket),
        Balance("freeze_clients", CurrencyTypeEnum.FreezeClientsBoost),
        Balance("increase_patience", CurrencyTypeEnum.IncreasePatienceBoost),
        Balance("increase_price", CurrencyTypeEnum.IncreasePriceBoost),
        Balance("increase_velocity", CurrencyTypeEnum.IncreaseVelocityBoost),
        Balance("instant_cleanup", CurrencyTypeEnum.InstantCleanupBoost),
        Balance("refill_patience", CurrencyTypeEnum.RefillPatienceBoost),
        Balance("universal_dish", CurrencyTypeEnum.UniversalDishBoost),
        Balance("speed_up", CurrencyTypeEnum.SpeedUpTimersBoost),
    ]);

    EventParameter Balance(string name, CurrencyTypeEnum currency) => CreateLong(name, _currencies.GetBalance(currency));

    void SendPayment(ProductPurchase purchase)
    {
        var product = purchase.StoreProductId[(purchase.StoreProductId.LastIndexOf('.') + 1)..];
        var record = CoreHub.ContextManager.Get<DatabasesContext>().TradesDB.IAPs.FindByStoreId(purchase.StoreProductId);
        AnalyticsManager.ProcessEvent(new PaymentEvent(
            GetLinearLevelNumber(_progress.Current.Value),
            GameSessionContext.Running?.State == SessionState.Play,
            purchase.Receipt.TransactionId,
            purchase.Receipt.OrderId,
            product,
            (decimal)(purchase.Info?.Price ?? 0),
            record?.NormalizedEurPrice ?? 0,
            purchase.Info?.CurrencyCode ?? "",
            purchase.Receipt.Text));
        if (record != null)
            AnalyticsManager.ProcessEvent(new NormalizedPaymentEvent(product, record.NormalizedEurPrice));
    }

    // The services know the event by this misspelt name.
    void SendVirtualPayment(GameEvents.VirtualPurchaseArgs purchase) => Send("vitrual_payment",
    [
        .. Name(_progress.Current.Value),
        CreateString("purchase_id", purchase.ItemId),
        CreateLong("amount", purchase.Count),
        CreateString("currency", purchase.Price.Currency.ToString()),
        CreateLong("price", purchase.Price.Amount),
    ]);

    static void SendRewardedAdResult(RewardedVideoResult advertisement)
    {
        switch (advertisement.Result)
        {
            case RewardedVideoResultEnum.Success: Send("rewarded_ad_success", CreateString("placement", advertisement.Placement)); break;
            case RewardedVideoResultEnum.Cancelled: Send("rewarded_ad_cancel"); break;
            case RewardedVideoResultEnum.Error: Send("rewarded_ad_error", CreateString("error", advertisement.Error ?? "")); break;
        }
    }

    void SendAdRevenue(AdRevenue revenue)
    {
        if (revenue.Platform != AdsNetworkEnum.Mediation)
            return;
        AnalyticsManager.ProcessEvent(new AdRevenueEvent(
            GetLinearLevelNumber(_progress.Current.Value),
            AdRevenueEvent.PlatformEnum.Mediation,
            revenue.Network,
            revenue.UnitName,
            revenue.Placement,
            revenue.Format,
            revenue.Revenue,
            revenue.Interstitial));
    }

    static void SendTutorialStep(GameEvents.TutorialStepArgs step) =>
        AnalyticsManager.ProcessEvent(new TutorialStepEvent(step.Registration.Order, step.Step, step.Registration.Descriptor.Id));

    static void SendLoadingTimes(GameEvents.LoadingCompleteArgs loading)
    {
        foreach (var step in loading.Steps)
            Send("loading_time",
                CreateString("step", step.Name),
                CreateDouble("seconds", step.Elapsed.TotalSeconds),
                CreateBool("has_traffic", step.DownloadedBytes > 0),
                CreateDouble("mbytes", step.DownloadedBytes / BytesPerMegabyte));
        var bundles = loading.Steps.Where(static step => step is { IsBundleDownload: true, DownloadedBytes: > 0 }).ToArray();
        var megabytes = bundles.Sum(static step => step.DownloadedBytes) / BytesPerMegabyte;
        var seconds = bundles.Sum(static step => step.Elapsed.TotalSeconds);
        Send("loading_time_total",
            CreateDouble("seconds", loading.Steps.Sum(static step => step.Elapsed.TotalSeconds)),
            CreateBool("first_session", loading.IsFirstLevel),
            CreateBool("has_traffic", loading.Steps.Any(static step => step.DownloadedBytes > 0)),
            CreateDouble("bundle_mbytes", megabytes),
            CreateDouble("bundle_speed", seconds > 0 ? megabytes / seconds : 0));
    }
}
