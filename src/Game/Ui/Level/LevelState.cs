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

    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly JSONDatabasesContext _tables = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;
    [InjectMark] readonly BoostsContext _boosts = null!;
    [InjectMark] readonly ModifiersContext _modifiers = null!;
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly CurrencyModel _purse = null!;
    [InjectMark] readonly AmuletsModel _amulets = null!;

    const float SecondsToUnpack = 3;   // in which the player sees an upgrade that he has unpacked just before the level

    uint? _sessionId;   // the session that this state has begun, until it is taken down
    GameFeatures _gameFeatures = null!;
    bool _showIntroMessage, _isLeftAlone, _isResultDue;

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

    protected override void CreateDefaultData() => SetData(new StartData(_progress.Current.Value));

    protected override void OnPreload()
    {
        base.OnPreload();
        var level = Data?.Level ?? _progress.Current.Value;
        var restaurant = _databases.RestaurantDB.GetRestaurant(level);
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
        _purse.SetBalance(CurrencyTypeEnum.Candies, 0, GenericOperationSource.Unknown);
        _session.Initialize();
        _gameFeatures = _session.GameFeatures;
        _showIntroMessage = _gameFeatures.IsEnabled(GameFeature.LevelIntroMessage);
        _bursts.ClearSchedule();
        yield return base.RestoreData();

        var data = Data!;
        var level = data.ConfigOverride ?? ResolveLevelConfig(data.Level);
        if (_restaurant.Number != data.Level.Restaurant)
            yield return CoverScreen();
        yield return _restaurant.LoadWorldAsync(data.Level.Restaurant);
        if (!_restaurant.WaitForEquipmentUpgradeAsync().IsCompleted)
            yield return Wait.UnscaledSeconds(SecondsToUnpack);   // a fixed time, because an upgrade never ends while the game is paused
        yield return _restaurant.RefreshPlacementsAsync(PlacementState.All, waitForIntro: true);
        if (level == null || _restaurant.View is not { } view || !HasGuests(level, _restaurant.Config!))
        {
            Prod.LogError($"Have no {data.Level} data! Falling back to the main menu...", this);
            SwitchToMainMenu(addToStack: true);
            yield break;
        }
        BeginSession(level, _restaurant.Config!, view);
        PlayWhenReady().Forget();
        UseBoosts(data.Boosts);
        _progress.SetLevelAttempts(_progress.LevelAttempts + 1);
        FollowLevel(_session.Events);
        _session.Events.OnLevelStart.Invoke(new(level.Number));
    }

    /// <summary>Closes a blind, unless one is closed, so that nobody sees how another room is built. It opens with the level.</summary>
    static IEnumerator CoverScreen()
    {
        var shutters = CoreHub.ShutterController;
        if (shutters.Phase == 0)
            yield return shutters.Get<LogoShutterNode>().Activate(instant: false, autoClose: true);
    }

    /// <summary>True when anybody comes to the level. One without guests could only be lost.</summary>
    bool HasGuests(LevelJConfig level, RestaurantConfig restaurant)
    {
        var traits = _tables.GetClientTraitJDB(restaurant.Id);
        return level.SequenceConfig.Data.Any(guest => traits?.GetById(guest.TraitId) != null);
    }

    void BeginSession(LevelJConfig level, RestaurantConfig restaurant, RestaurantView view)
    {
        _isResultDue = false;
        if (_session.LevelConfig != level)
            _session.StopSession();   // the menu may have begun this level before a new configuration came
        _sessionId = _session.StartSession(level, restaurant, view);
        _session.AgentManager.PlaceAll(view);
    }

    /// <summary>Lets the guests come when the player has read what the level asks for, and has seen his new equipment.</summary>
    async Task PlayWhenReady()
    {
        using var left = new CancellationTokenSource();
        using var leaving = Disposable.Create(left.Cancel);
        var lifetime = _session.GetStateLifetimeDisposables(_session.State)!;
        lifetime.Add(leaving);
        var messageRead = _session.Events.OnStartDialogComplete.Select(static _ => Unit.Default).Take(1);
        var message = _showIntroMessage ? messageRead.ToTask(left.Token) : Task.CompletedTask;
        try
        {
            await message;
            await _restaurant.WaitForEquipmentUpgradeAsync().WaitAsync(left.Token);
        }
        catch (OperationCanceledException)
        {
            return;
        }
        lifetime.Remove(leaving);
        _session.SetState(SessionState.Play);
    }

    void UseBoosts(IReadOnlyList<BoostTypeEnum> chosen)
    {
        _boosts.UseBoosts(chosen.Select(static boost => new BoostUseRequest(boost, IsFree: false)));
        foreach (var boost in _amulets.ActiveAmulets)
            _boosts.UseBoost(new(boost, IsFree: true));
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

    protected override void OnFixedUpdate()
    {
        if (_sessionId != null)
            _session.FixedTick();
    }

    protected override void OnUpdate()
    {
        if (_sessionId != null)
            _session.Tick();
        // Something else was shown first, such as a purchase that the store confirmed just then.
        if (_isResultDue && !CoreHub.States.IsBusy)
            ShowResult();
        _isLeftAlone |= Input.WasControllerLost;
        // What is shown while time stands still, such as a boost, ends without the player.
        if (_isLeftAlone && !CoreHub.PauseManager.IsPaused && !CoreHub.States.IsBusy && _gameFeatures.IsEnabled(GameFeature.LevelPause))
            OpenState<PauseState>();
    }

    void FollowFocus(bool hasFocus) => _isLeftAlone = !hasFocus;

    void FollowLevel(GameEvents events)
    {
        const EventSubscribeFlags once = EventSubscribeFlags.OneSubscriberFromOneTarget;
        events.OnPreLevelCompleted.AddListener(this, announced =>
        {
            var cue = announced.IsSuccess ? RestaurantSoundCue.BeforeLevelWin : RestaurantSoundCue.BeforeLevelLoose;
            _session.RestaurantSounds?.Play(cue);
        }, once);
        // Everybody else has heard the result before the state goes on to show it.
        events.OnLevelCompleted.AddListener(this, OnLevelCompleted, once | EventSubscribeFlags.SetOrderLast);
    }

    void OnLevelCompleted(LevelResultState.LevelResult result)
    {
        LevelBonuses.Add(result, _databases.FormulasEvaluator);
        if (result.IsCompleted && Data is { HasConfigOverride: false } data)
            RecordVictory(result, data.Level);
        if (result.IsCompleted)
        {
            result.Earnings.Commit(_purse);
            result.Rewards.Redeem();
        }
        else
            result.Earnings.Discard();
        SetStateData<LevelResultState>(result);
        _isResultDue = result.Reason.IsGameplayEnd();
        if (_isResultDue)
            ShowResult();
    }

    static void ShowResult() => CoreHub.States.SwitchUnasked(OpenState<LevelResultState>);

    void RecordVictory(LevelResultState.LevelResult result, LevelId level)
    {
        _progress.SetLevelCompleted(level, true);
        LevelEventGains.Add(result);   // before the attempts are forgotten
        result.ExtraCoins = 0;
        _progress.SetLevelAttempts(0);
        SetStateData<MainMenuState>(new MainMenuData(_progress.Current.Value));
    }

    protected override void CleanUpData()
    {
        if (_session.CurrentSessionId == _sessionId)
        {
            _session.FinishLevel(nameof(LevelState), LevelEndReason.SystemFallback);
            _session.StopSession();
        }
        _sessionId = null;
        _boosts.Reset();
        _modifiers.Reset();
        RemoveFlags<UIHUDTopbarContext>();
        CoreHub.ContextManager.RefreshLoaded();
        base.CleanUpData();
    }
}
