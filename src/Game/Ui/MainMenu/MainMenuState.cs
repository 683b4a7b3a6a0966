using System.Collections;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.World;
using Services.Network;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>The main menu between levels. Behind it stands the restaurant with its visitors.</summary>
public sealed class MainMenuState : BaseRestorableState
{
    [InjectMark] readonly GameSessionContext? _session;   // null until the menu begins for the first time
    [InjectMark] readonly RestaurantContext _restaurant = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly MonetizationPlanContext _plans = null!;
    [InjectMark] readonly SocialAuthorizationReminderContext _signInReminder = null!;
    [InjectMark] readonly CloudSaveContext _cloudSave = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly CurrencyModel _purse = null!;
    [InjectMark] readonly GeneralModel _general = null!;

    readonly AppReviewRequester _appReview = new();
    DecorClientsSpawner? _decorSpawner;

    public MainMenuData? Data => RawData as MainMenuData;

    /// <summary>The level that the menu offers.</summary>
    public static LevelId OfferedLevel => GetState<MainMenuState>()?.Data?.Level ?? LevelId.First;

    /// <summary>Leads the visitors of the restaurant behind the menu.</summary>
    public DecorClientsDirector? DecorDirector { get; private set; }

    /// <summary>True while a window may open by itself: the menu is in front, and no lesson forbids it.</summary>
    /// <param name="ignoreScheduler">True also while other windows wait for their turn.</param>
    /// <param name="alsoIn">States that count like the menu.</param>
    public bool IsAutoWindowsAllowed(bool ignoreScheduler, params ReadOnlySpan<Type> alsoIn)
    {
        if (CoreHub.States.Current is not { } current || (current is not MainMenuState && !alsoIn.Contains(current.GetType())))
            return false;
        if (_session is not { IsInitialized: true } session || !session.GameFeatures.IsEnabled(GameFeature.UIAutoWindows))
            return false;
        return !CoreHub.LoadingScreen.IsActive && (ignoreScheduler || !CoreHub.GameScheduler.IsBusy);
    }

    public override void Restart()
    {
        CoreHub.ContextManager.ClearPreload();
        _session?.StopSession();
        base.Restart();
    }

    protected override void CreateDefaultData() => SetData(new MainMenuData(_progress.Current.Value));

    protected override void OnPreload()
    {
        base.OnPreload();
        CoreHub.SoundController.PlayMusic(MusicType.Menu);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        Preload<BoostsContext>(ContextFlags.KeepAlive);
        Preload<CharacterHintContext>(ContextFlags.KeepAlive);
        Preload<AvatarRendererContext>(ContextFlags.KeepAlive);
        Preload<PurchaseContext>(ContextFlags.KeepAlive);
        Preload<OutfitShopContext>(ContextFlags.KeepAlive);
        Preload<ModifiersContext>(ContextFlags.KeepAlive);
        Preload<RestaurantContext>(ContextFlags.KeepAlive);
        Preload<EnhancementsContext>(ContextFlags.KeepAlive);
        Preload<ParticleControllerContext>(ContextFlags.KeepAlive);
        Preload<BurstParticlesController>(ContextFlags.KeepAlive);
        Preload<WorldParticlesController>(ContextFlags.KeepAlive);
        Preload<GameSessionContext>(ContextFlags.KeepAlive);
        Preload<DependencyDaemonContext>(ContextFlags.KeepAlive);
        Preload<NotificationsContext>(ContextFlags.KeepAlive);
        Preload<EnhancementNotificationsContext>(ContextFlags.KeepAlive);
        Preload<LivesNotificationsContext>(ContextFlags.KeepAlive);
        BeginAnew(Preload<BattleEventContext>(ContextFlags.KeepAlive));
        Preload<BattlePassNotificationsContext>(ContextFlags.KeepAlive);
        BeginAnew(Preload<RaceEventContext>(ContextFlags.KeepAlive));
        Preload<EventNotificationsContext>(ContextFlags.KeepAlive);
        Preload<UnaskedWindowsContext>(ContextFlags.KeepAlive);
        Preload<MonetizationPlanContext>(ContextFlags.KeepAlive);
        Preload<UIMainMenuContext>();
        Preload<UICharacterHintContext>(ContextFlags.KeepAlive);
        Preload<UISettingsContext>();
        Preload<UIExtraLivesContext>();
        Preload<UICharacterOutfitContext>();
        Preload<UIPiggyBankContext>();
        Preload<UIBattleEventContext>(ContextFlags.KeepAlive);
        Preload<UIRaceEventContext>(ContextFlags.KeepAlive);
        Preload<UIGenericInfoPopupContext>(ContextFlags.KeepAlive);
    }

    /// <summary>Lets the data of an event count what has happened in the level.</summary>
    static void BeginAnew(BaseDataContext? data)
    {
        data?.Deactivate();
        data?.Activate();
    }

    /// <summary>A film comes first. Its state takes the place of this one, which begins anew afterwards.</summary>
    protected override IEnumerator BeforeSceneLoad()
    {
        if (Premieres.FindBeforeMenu() is { } film)
        {
            Data?.KeepWorld = false;   // the film has a room of its own
            Premieres.Show(film, static () => CoreHub.States.SwitchToMainMenu(addToStack: true));
            yield return null;
        }
        yield return base.BeforeSceneLoad();
    }

    protected override IEnumerator RestoreData()
    {
        _purse.SetBalance(CurrencyTypeEnum.Candies, 0, GenericOperationSource.Unknown);
        yield return base.RestoreData();
        var data = Data!;
        var (isReloadForced, keepsWorld) = (data.ForceRestaurantReload, data.KeepWorld);
        data.ForceRestaurantReload = false;
        data.KeepWorld = false;
        if (!keepsWorld)
            yield return LoadRestaurantAsync(data, isReloadForced);
        if (_restaurant.View is { } restaurant)
            LetVisitorsIn(restaurant);
        ScheduleProgressSync();
        ScheduleChoiceOfSave();
    }

    async Task LoadRestaurantAsync(MainMenuData data, bool forceReload)
    {
        if ((data.ConfigOverride ?? LevelState.ResolveLevelConfig(data.Level)) is not { } level)
        {
            Prod.LogError($"MainMenuState: Unable to load level {data.Level}!", this);
            return;
        }
        var session = _session!;
        session.StopSession();
        await _restaurant.LoadWorldAsync(level.Number.Restaurant, forceReload);
        await _restaurant.RefreshPlacementsAsync(PlacementState.Unlocked, waitForIntro: false);
        session.Initialize();
        session.StartSession(level, _restaurant.Config!, _restaurant.View!);
        session.SetState(SessionState.Hold);
        session.AgentManager.PlaceAll(_restaurant.View!);
    }

    /// <summary>Lets visitors into the restaurant behind the menu, which does not wait for them.</summary>
    void LetVisitorsIn(RestaurantView restaurant)
    {
        _decorSpawner = new(_databases.ClientViewsDB, restaurant);
        _decorSpawner.PrepareNextAsync().Forget();
        DecorDirector = new();
        DecorDirector.Start(_decorSpawner, restaurant);
    }

    protected override void CleanUpData()
    {
        DecorDirector?.Stop();
        _decorSpawner?.Dispose();
        DecorDirector = null;
        _decorSpawner = null;
        base.CleanUpData();
    }

    protected override IEnumerator AfterRestore()
    {
        CoreHub.PauseManager.Reset();
        var data = Data!;
        var (shown, opensBriefing) = (data.MenuShown, data.OpenBriefing);
        data.MenuShown = null;
        data.OpenBriefing = false;
        if (_general.AutoStartLevel)
        {
            SetStateData<LevelState>(new LevelState.StartData(data.Level));
            SwitchState<LevelState>(addToStack: true, _ => shown?.Invoke());
            yield break;
        }
        Activate<UIMainMenuContext>();
        Flush();   // a change of state forgets what still waits
        ScheduleMonetizationPlanActions();
        ScheduleSignInReminder();
        ScheduleAppReview(data.Level);
        if (!opensBriefing)
        {
            shown?.Invoke();
            yield break;
        }
        SetStateData<BriefingState>(new BriefingState.BriefingData { NoAnimation = true });
        SwitchState<BriefingState>(addToStack: true, _ => shown?.Invoke());
    }

    void ScheduleMonetizationPlanActions()
    {
        if (!IsAutoWindowsAllowed(ignoreScheduler: true))
        {
            _plans.ShowInterstitial();
            return;
        }
        ScheduleWhileIdle(async token =>
        {
            await _plans.ShowOfferAsync(token);
            _plans.ShowInterstitial();
        }, WindowPriority.MainMenuNoAdsOffer);
    }

    void ScheduleAppReview(LevelId level)
    {
        if (CanAsk())
            ScheduleWhileIdle(_ => CanAsk() ? _appReview.RequestReviewAsync(level) : Task.CompletedTask, WindowPriority.MainMenuRateApp);

        bool CanAsk() => IsAutoWindowsAllowed(ignoreScheduler: true) && AppReviewRequester.CanRequestReview(level);
    }

    void ScheduleSignInReminder()
    {
        if (IsAutoWindowsAllowed(ignoreScheduler: true))
            ScheduleWhileIdle(_signInReminder.ShowReminderAsync, WindowPriority.SocialAuthorizationReminders);
    }

    /// <summary>Compares the player's progress with the server's as soon as that answers, for the start did not wait for it.</summary>
    void ScheduleProgressSync()
    {
        AppServicesHost.ReachServer();
        var signedIn = AppServicesHost.Network.State.Where(static state => state == NetworkState.Authenticated).Take(1);
        _session?.GetStateLifetimeDisposables(SessionState.Hold)?.Add(signedIn.Subscribe(_ =>
            ScheduleWhileIdle(_cloudSave.SyncProgressAsync, WindowPriority.RemoteProgressSync)));
    }

    /// <summary>Asks which save stays when another one has come into the player's folder, but not in the middle of a lesson.</summary>
    void ScheduleChoiceOfSave()
    {
        if (_session?.GetStateLifetimeDisposables(SessionState.Hold) is not { } idleTime)
            return;
        var cancellation = new CancellationDisposable();
        idleTime.Add(cancellation);
        AskWhenFreeAsync(cancellation.Token).Forget();

        async Task AskWhenFreeAsync(CancellationToken token)
        {
            var storage = AppServicesHost.Storage;
            await Wait.Until(() => storage.OtherSave.Value != null && InputLock.IsPlayersTurn?.Invoke() == true, token);
            ScheduleWhileIdle(OtherSave.DecideAsync, WindowPriority.RemoteProgressSync);
        }
    }

    /// <summary>
    /// Runs a task when the menu is idle, before everything that its window has scheduled. When the player leaves, a task that has not
    /// begun is dropped.
    /// </summary>
    void ScheduleWhileIdle(Func<CancellationToken, Task> task, WindowPriority slot)
    {
        if (_session?.GetStateLifetimeDisposables(SessionState.Hold) is not { } idleTime)
            return;
        var cancellation = new CancellationDisposable();
        idleTime.Add(cancellation);
        idleTime.Add(CoreHub.GameScheduler.Schedule(() => task(cancellation.Token), (int)slot, ScheduledTaskFlags.RequiresInput));
    }

    protected override void OnUpdate() => DecorDirector?.Update();

    protected override void OnFixedUpdate()
    {
        if (_session is { IsInitialized: true })
            _session.FixedTick();
    }
}
