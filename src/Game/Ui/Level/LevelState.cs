using System.Collections;
using System.Linq;
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Threading.Tasks;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Boosts;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>
/// Lets the player play a level. Set a <see cref="StartData"/> and switch to this state: it opens the restaurant, begins the session, and
/// hands the result on to the <see cref="LevelResultState"/>.
/// </summary>
public sealed class LevelState : BaseRestorableState
{
    /// <summary>Which level to play.</summary>
    public sealed class StartData(LevelId level) : RestorableStateData
    {
        public StartData(int restaurant, int level) : this(new LevelId(restaurant, level)) { }

        /// <summary>Starts a level that is not in the table. It changes nothing in the player's progress.</summary>
        public StartData(LevelJConfig config, string label) : this(LevelId.First) => (ConfigOverride, Label) = (config, label);

        public string Label { get; } = "";

        public LevelJConfig? ConfigOverride { get; }

        /// <summary>The boosts that the player takes along. They are used when the level begins.</summary>
        public IReadOnlyList<BoostTypeEnum> Boosts { get; set; } = [];

        public LevelId Level { get; } = level;

        public bool HasConfigOverride => ConfigOverride != null;
    }

    GameSessionContext? _session;
    GameFeatures _gameFeatures = null!;
    bool _showIntroMessage, _isLeftAlone, _isResultDue;
    uint _sessionId;

    public StartData? Data => RawData as StartData;

    /// <summary>The level that is played, or was played last.</summary>
    public static LevelId CurrentLevel => GetState<LevelState>()?.Data?.Level ?? LevelId.First;

    public static LevelJConfig? ResolveLevelConfig(LevelId level) =>
        GetContext<JSONDatabasesContext>().LevelsJDB.TryGetByNumber(level, out var config) ? config : null;

    /// <summary>The boosts that were chosen before the first start are not used again.</summary>
    public override void Restart()
    {
        if (Data is { } data)
            data.Boosts = [];
        base.Restart();
    }

    protected override void CreateDefaultData() => SetData(new StartData(CoreHub.Models.Get<ProgressModel>().Current.Value));

    protected override void OnPreload()
    {
        base.OnPreload();
        var level = Data?.Level ?? CoreHub.Models.Get<ProgressModel>().Current.Value;
        var restaurant = GetContext<DatabasesContext>().RestaurantDB.GetRestaurant(level);
        CoreHub.SoundController.PlayMusic(MusicType.Level, restaurant?.Music ?? default);
        Preload<GameSessionContext>(ContextFlags.KeepAlive);
        Preload<RestaurantContext>(ContextFlags.KeepAlive);
        Preload<EnhancementsContext>(ContextFlags.KeepAlive);
        Preload<BoostsContext>(ContextFlags.KeepAlive);
        Preload<CharacterHintContext>(ContextFlags.KeepAlive);
        Preload<UIPauseContext>();
        Preload<UIHUDTopbarContext>(ContextFlags.KeepAlive | ContextFlags.KeepVisible);   // also behind a pause and other dialogs
        Preload<UIHUDActiveBoostersContext>();
        Preload<UIBoostEffects>();
        Preload<UILevelIntroMessageContext>();
        Preload<UILevelCompletedContext>();
        Preload<UILevelFailedContext>();
        Preload<UILevelSecondChanceContext>();
    }

    protected override IEnumerator RestoreData()
    {
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Candies, 0, GenericOperationSource.Unknown);
        var session = GetContext<GameSessionContext>();
        session.Initialize();
        _gameFeatures = session.GameFeatures;
        _showIntroMessage = _gameFeatures.IsEnabled(GameFeature.LevelIntroMessage);
        GetContext<BurstParticlesController>().ClearSchedule();
        yield return base.RestoreData();

        var data = Data!;
        var restaurant = GetContext<RestaurantContext>();
        var level = data.ConfigOverride ?? ResolveLevelConfig(data.Level);
        var progress = CoreHub.Models.Get<ProgressModel>();
        if (restaurant.Number != data.Level.Restaurant)
            yield return CoverScreen();
        yield return restaurant.LoadWorldAsync(data.Level.Restaurant);
        yield return restaurant.RefreshPlacementsAsync(PlacementState.All, waitForIntro: true);
        if (level == null || restaurant.View == null || !HasGuests(level, restaurant.Config!))
        {
            Prod.LogError($"Have no {data.Level} data! Falling back to the main menu...", this);
            SwitchToMainMenu(addToStack: true);
            yield break;
        }
        BeginSession(level, restaurant);
        PlayWhenReady(session, restaurant).Forget();
        UseBoosts(data.Boosts);
        progress.SetLevelAttempts(progress.LevelAttempts + 1);
        FollowLevel(session.Events);
        session.Events.OnLevelStart.Invoke(new(level.Number));
    }

    /// <summary>Closes a blind, unless one is closed, so that nobody sees how another room is built. It opens with the level.</summary>
    static IEnumerator CoverScreen()
    {
        var shutters = CoreHub.ShutterController;
        if (shutters.Phase == 0)
            yield return shutters.Get<LogoShutterNode>().Activate(instant: false, autoClose: true);
    }

    /// <summary>A level without guests could only be lost.</summary>
    static bool HasGuests(LevelJConfig level, RestaurantConfig restaurant)
    {
        var traits = GetContext<JSONDatabasesContext>().GetClientTraitJDB(restaurant.Id);
        return level.SequenceConfig.Data.Any(guest => traits?.GetById(guest.TraitId) != null);
    }

    void BeginSession(LevelJConfig level, RestaurantContext restaurant)
    {
        _isResultDue = false;
        _session = GetContext<GameSessionContext>();
        if (_session.LevelConfig != level)
            _session.StopSession();   // the menu may have begun this level before a new configuration came
        _sessionId = _session.StartSession(level, restaurant.Config!, restaurant.View!);
    }

    /// <summary>Lets the guests come when the player has read what the level asks for, and has seen his new equipment.</summary>
    async Task PlayWhenReady(GameSessionContext session, RestaurantContext restaurant)
    {
        using var left = new CancellationTokenSource();
        using var leaving = Disposable.Create(left.Cancel);
        var lifetime = session.GetStateLifetimeDisposables(session.State)!;
        lifetime.Add(leaving);
        var messageRead = session.Events.OnStartDialogComplete.Select(static _ => Unit.Default).Take(1);
        var message = _showIntroMessage ? messageRead.ToTask(left.Token) : Task.CompletedTask;
        try
        {
            await message;
            await restaurant.WaitForEquipmentUpgradeAsync().WaitAsync(left.Token);
        }
        catch (OperationCanceledException)
        {
            return;
        }
        lifetime.Remove(leaving);
        session.SetState(SessionState.Play);
    }

    static void UseBoosts(IReadOnlyList<BoostTypeEnum> chosen)
    {
        var boosts = GetContext<BoostsContext>();
        boosts.UseBoosts(chosen.Select(static boost => new BoostUseRequest(boost, IsFree: false)));
        foreach (var boost in CoreHub.Models.Get<AmuletsModel>().ActiveAmulets)
            boosts.UseBoost(new(boost, IsFree: true));
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        App.FocusChanged += FollowFocus;
        FollowFocus(App.HasFocus);   // the player may have gone elsewhere while the level was loading
        Activate<UIHUDTopbarContext>();
        Activate<UIHUDActiveBoostersContext>();
        Activate<UIBoostEffects>();
        if (!_showIntroMessage)
            return;
        _showIntroMessage = false;
        Activate<UILevelIntroMessageContext>();
        Flush();   // a change of state forgets what still waits, and the level would never begin
    }

    protected override void OnDisableState()
    {
        App.FocusChanged -= FollowFocus;
        _isLeftAlone = false;
        // UIBoostEffects stays, for some boosts are bought in dialogs over the level.
        Deactivate<UIHUDActiveBoostersContext>();
        Deactivate<UIHUDTopbarContext>();
        base.OnDisableState();
    }

    protected override void OnFixedUpdate() => _session?.FixedTick();

    protected override void OnUpdate()
    {
        _session?.Tick();
        // Something else was shown first, such as a purchase that the store confirmed just then.
        if (_isResultDue && !CoreHub.States.IsBusy)
            SwitchState<LevelResultState>(addToStack: true);
        _isLeftAlone |= Input.WasControllerLost;
        // What is shown while time stands still, such as a boost, ends without the player.
        if (_isLeftAlone && !CoreHub.PauseManager.IsPaused && !CoreHub.States.IsBusy && _gameFeatures.IsEnabled(GameFeature.LevelPause))
            SwitchState<PauseState>(addToStack: true);
    }

    void FollowFocus(bool hasFocus) => _isLeftAlone = !hasFocus;

    void FollowLevel(GameEvents events)
    {
        const EventSubscribeFlags once = EventSubscribeFlags.OneSubscriberFromOneTarget;
        events.OnPreLevelCompleted.AddListener(this, announced =>
        {
            var cue = announced.IsSuccess ? RestaurantSoundCue.BeforeLevelWin : RestaurantSoundCue.BeforeLevelLoose;
            _session?.RestaurantSounds?.Play(cue);
        }, once);
        // Everybody else has heard the result before the state goes on to show it.
        events.OnLevelCompleted.AddListener(this, OnLevelCompleted, once | EventSubscribeFlags.SetOrderLast);
    }

    void OnLevelCompleted(LevelResultState.LevelResult result)
    {
        LevelBonuses.Add(result, GetContext<DatabasesContext>().FormulasEvaluator);
        if (result.IsCompleted && Data is { HasConfigOverride: false } data)
            RecordVictory(result, data.Level);
        if (result.IsCompleted)
        {
            result.Earnings.Commit(CoreHub.Models.Get<CurrencyModel>());
            result.Rewards.Redeem();
        }
        else
            result.Earnings.Discard();
        SetStateData<LevelResultState>(result);
        _isResultDue = result.Reason.IsGameplayEnd();
        if (_isResultDue)
            SwitchState<LevelResultState>(addToStack: true);
    }

    static void RecordVictory(LevelResultState.LevelResult result, LevelId level)
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetLevelCompleted(level, true);
        LevelEventGains.Add(result);   // before the attempts are forgotten
        result.ExtraCoins = 0;
        progress.SetLevelAttempts(0);
        SetStateData<MainMenuState>(new MainMenuData(progress.Current.Value));
    }

    protected override void CleanUpData()
    {
        if (_session is { } session && session.CurrentSessionId == _sessionId)
        {
            session.FinishLevel(nameof(LevelState), LevelEndReason.SystemFallback);
            session.StopSession();
        }
        _session = null;
        GetContext<BoostsContext>().Reset();
        GetContext<ModifiersContext>().Reset();
        RemoveFlags<UIHUDTopbarContext>();
        CoreHub.ContextManager.RefreshLoaded();
        base.CleanUpData();
    }
}
