using System.Collections;
using Game.Config;
using Game.Equipment;
using Game.Events;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Level;

/// <summary>
/// A level is being played. Whoever wants one sets a <see cref="StartData"/> and switches to this state; it opens the restaurant,
/// begins the session, and hands the result on to <see cref="LevelResultState"/>.
/// </summary>
public sealed class LevelState : BaseRestorableState
{
    /// <summary>Which level to play.</summary>
    public sealed class StartData(LevelId level) : RestorableStateData
    {
        public StartData(int restaurant, int level) : this(new LevelId(restaurant, level)) { }

        /// <summary>A level that is not in the table. The player's progress does not know of it.</summary>
        public StartData(LevelJConfig config, string label) : this(LevelId.First) => (ConfigOverride, Label) = (config, label);

        public string Label { get; } = "";

        public LevelJConfig? ConfigOverride { get; }

        /// <summary>Used when the level begins, and paid for.</summary>
        public IReadOnlyList<BoostTypeEnum> Boosts { get; set; } = [];

        public LevelId Level { get; } = level;

        public bool HasConfigOverride => ConfigOverride != null;
    }

    GameSessionContext? _session;
    GameFeatures _gameFeatures = null!;
    bool _showIntroMessage;
    uint _sessionId;

    public StartData? Data => RawData as StartData;

    /// <summary>None when there is no such level.</summary>
    public static LevelJConfig? ResolveLevelConfig(LevelId level) =>
        GetContext<JSONDatabasesContext>().LevelsJDB.TryGetByNumber(level, out var config) ? config : null;

    /// <summary>The boosts that were chosen before the first start are not used again.</summary>
    public override void Restart()
    {
        if (Data is { } data)
            data.Boosts = [];
        base.Restart();
    }

    protected override void CreateDefaultData() => SetData(new StartData(LevelId.First));

    protected override void OnPreload()
    {
        base.OnPreload();
        CoreHub.SoundController.PlayMusic(MusicType.Level);
        Preload<GameSessionContext>(ContextFlags.KeepAlive);
        Preload<RestaurantContext>(ContextFlags.KeepAlive);
        Preload<UIPauseContext>();
        // It stays on the screen behind a pause and other dialogs.
        Preload<UIHUDTopbarContext>(ContextFlags.KeepAlive | ContextFlags.KeepVisible);
    }

    protected override IEnumerator RestoreData()
    {
        var start = GetState<StartState>();
        _gameFeatures = start.GameFeatures;
        _showIntroMessage = _gameFeatures.IsEnabled(GameFeature.LevelIntroMessage);
        yield return base.RestoreData();

        var data = Data!;
        var restaurant = GetContext<RestaurantContext>();
        var level = data.ConfigOverride ?? ResolveLevelConfig(data.Level);
        restaurant.PlayerLevel = data.Level;
        yield return restaurant.LoadWorldAsync(data.Level.Restaurant);
        yield return restaurant.RefreshPlacementsAsync(PlacementState.All, waitForIntro: true);
        if (level == null || restaurant.View == null)
        {
            Prod.LogError($"Have no {data.Level} data! Falling back to the main menu...", this);
            SwitchToMainMenu(addToStack: true);
            yield break;
        }
        BeginSession(level, restaurant);
        FollowLevel(start.Events);
        start.Events.OnLevelStart.Invoke(new(level.Number));
    }

    void BeginSession(LevelJConfig level, RestaurantContext restaurant)
    {
        _session = GetContext<GameSessionContext>();
        _session.Initialize();
        _sessionId = _session.StartSession(level, restaurant.Config!, restaurant.View!);
        _session.SetState(SessionState.Play);
    }

    void FollowLevel(GameEvents events)
    {
        events.OnPreLevelCompleted.AddListener(this, announced =>
            _session?.RestaurantSounds?.Play(announced.IsSuccess ? RestaurantSoundCue.BeforeLevelWin : RestaurantSoundCue.BeforeLevelLoose), EventSubscribeFlags.OneSubscriberFromOneTarget);
        // Everybody else has heard the result before the state goes on to show it.
        events.OnLevelCompleted.AddListener(this, OnLevelCompleted, EventSubscribeFlags.OneSubscriberFromOneTarget | EventSubscribeFlags.SetOrderLast);
    }

    void OnLevelCompleted(LevelResultState.LevelResult result)
    {
        SetStateData<LevelResultState>(result);
        if (result.Reason.IsGameplayEnd())
            SwitchState<LevelResultState>(addToStack: true);
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UIHUDTopbarContext>();
    }

    protected override void OnDisableState()
    {
        Deactivate<UIHUDTopbarContext>();
        base.OnDisableState();
    }

    protected override void OnFixedUpdate() => _session?.FixedTick();

    protected override void OnUpdate() => _session?.Tick();

    protected override void CleanUpData()
    {
        if (_session is { } session && session.CurrentSessionId == _sessionId)
        {
            session.FinishLevel(nameof(LevelState), LevelEndReason.SystemFallback);
            session.StopSession();
        }
        _session = null;
        RemoveFlags<UIHUDTopbarContext>();
        CoreHub.ContextManager.RefreshLoaded();
        base.CleanUpData();
    }
}
