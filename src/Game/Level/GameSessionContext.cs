using System.Diagnostics.CodeAnalysis;
using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.Startup;
using Game.World;
using SVCore;

namespace Game.Level;

/// <summary>
/// Has the running session and what outlives it: the staff, the actions of the player, and the clocks. This is how windows, boosts and
/// lessons reach a level; without a session they get nothing, and nothing happens.
/// </summary>
public sealed class GameSessionContext : BaseDataContext
{
    [Authored] RestaurantSounds? _sounds;

    readonly UserActionQueue _inputDispatcher = new();
    readonly TickScheduler _fixedScheduler = new();
    readonly CompositeDisposable _disposables = [];
    TaskCompletionSource _initialization = new();
    double _prevModelTime = double.MaxValue, _prevScaledTime = double.MaxValue;

    /// <summary>The context of the running game; null before the first level, and in a room that is shown without the game.</summary>
    public static GameSessionContext? Running
    {
        get
        {
            if (!CoreHub.IsGameRunning || !CoreHub.ContextManager.Contains<GameSessionContext>())
                return null;
            var context = CoreHub.ContextManager.Get<GameSessionContext>();
            return context is { IsInitialized: true } ? context : null;
        }
    }

    /// <summary>The level that is played, or the restaurant behind the menu; null in between.</summary>
    public GameSession? Session { get; private set; }

    public AgentManager AgentManager { get; private set; } = null!;
    public GameFeatures GameFeatures { get; private set; } = null!;
    public GameEvents Events { get; private set; } = null!;
    public RestaurantSounds? RestaurantSounds => _sounds;

    /// <summary>Runs its work at the end of every step of the model.</summary>
    public IScheduler FixedScheduler => _fixedScheduler;

    public bool IsInitialized => _initialization.Task.IsCompletedSuccessfully;

    public Task WaitForInitialization => _initialization.Task;

    /// <summary>Takes what it needs of the game. Call it once the game has started, and again after every restart.</summary>
    public void Initialize()
    {
        if (IsInitialized)
            return;
        var start = CoreHub.States.Get<StartState>();
        Initialize(start.Events, start.GameFeatures, CoreHub.ContextManager.Get<ModifiersContext>());
    }

    public void Initialize(GameEvents events, GameFeatures features, ModifiersContext modifiers)
    {
        if (IsInitialized)
            return;
        Events = events;
        GameFeatures = features;
        AgentManager = new();
        _disposables.Add(AgentManager);
        AgentManager.Initialize(events, features, modifiers);
        if (AgentManager.WaiterHands is { } hands)
            hands.ItemAdded += () => _sounds?.Play(RestaurantSoundCue.TakeItem);
        _initialization.SetResult();
    }

    protected override void OnBeforeGameRestart()
    {
        _initialization = new();
        if (AgentManager == null)
            return;
        _disposables.Remove(AgentManager);   // which disposes it
        AgentManager = null!;
    }

    /// <summary>Begins a level. When the running session has this level already, even if it is over, it stays.</summary>
    public uint StartSession(LevelJConfig level, RestaurantConfig restaurant, RestaurantView view)
    {
        var contexts = CoreHub.ContextManager;
        var databases = contexts.Get<DatabasesContext>();
        return StartSession(new()
        {
            Level = level,
            Restaurant = restaurant,
            View = view,
            Agents = AgentManager,
            Events = Events,
            Features = GameFeatures,
            UserActions = _inputDispatcher,
            Sounds = _sounds,
            Formulas = databases.FormulasEvaluator,
            Modifiers = contexts.Get<ModifiersContext>(),
            Particles = contexts.Get<ParticleControllerContext>(),
            Equipment = contexts.Get<StorageContext>().Get<EquipmentData>(),
            Wallet = CoreHub.Models.Get<CurrencyModel>(),
            ClientTraits = contexts.Get<JSONDatabasesContext>().GetClientTraitJDB(restaurant.Id),
            ClientViews = databases.ClientViewsDB,
            Player = CoreHub.Models.Get<PlayerModel>(),
            Boosts = contexts.Get<BoostsContext>(),
        });
    }

    /// <inheritdoc cref="StartSession(LevelJConfig, RestaurantConfig, RestaurantView)"/>
    public uint StartSession(LevelSessionSetup setup)
    {
        if (Session != null && Session.LevelConfig?.Number == setup.Level.Number)
            return Session.SessionId;
        StopSession();
        Session = new();
        _disposables.Add(Session);
        Session.Init(setup);
        Session.Start();
        return Session.SessionId;
    }

    public void StopSession()
    {
        if (Session is not { } session)
            return;
        Session = null;
        _disposables.Remove(session);   // which disposes it
    }

    public void SetState(SessionState state) => Session?.SetState(state);

    /// <summary>Takes one step of the model: first the staff, then the level, then what else was scheduled.</summary>
    public void FixedTick()
    {
        var seconds = Advance(ref _prevModelTime, CoreHub.TimeTools.ModelTime);
        AgentManager.FixedStep(seconds);
        Session?.FixedTick(seconds);
        _fixedScheduler.Tick();
    }

    /// <summary>Shows one frame.</summary>
    public void Tick()
    {
        var seconds = Advance(ref _prevScaledTime, CoreHub.TimeTools.DoubleTime);
        Session?.Tick(seconds);
    }

    /// <summary>Seconds since the last call; 0 when the clock was set back, as it is with every change of the session's state.</summary>
    static double Advance(ref double previous, double now)
    {
        var seconds = Math.Max(0, now - previous);
        previous = now;
        return seconds;
    }

    protected override void OnDestroy()
    {
        _disposables.Dispose();
        _fixedScheduler.Dispose();
        base.OnDestroy();
    }

    public void FinishLevel(string sender, LevelEndReason reason) => Session?.FinishLevel(sender, reason);

    public void ForceSpawnClient() => Session?.ForceSpawnClient();

    public void ResetAgentsOperations() => Session?.ResetAgentsOperations();

    public bool TryGetMachine(ItemCode code, [NotNullWhen(true)] out IProductionMachine? machine)
    {
        machine = null;
        return Session != null && Session.TryGetMachine(code, out machine);
    }

    public CompositeDisposable? GetStateLifetimeDisposables(SessionState state) => Session?.GetStateLifetimeDisposables(state);

    /// <summary>Number of the running session; 0 when there is none.</summary>
    public uint CurrentSessionId => Session?.SessionId ?? 0;

    public SessionState State => Session?.State ?? SessionState.Undefined;
    public bool IsLevelCompleted => Session?.IsFinished ?? false;
    public LevelJConfig? LevelConfig => Session?.LevelConfig;
    public LevelGoalStation? Targets => Session?.Targets;
    public ITableStation? Tables => Session?.Tables;
    public IToiletStation? Toilet => Session?.Toilet;
    public IClientRegistry? Clients => Session?.Clients;
    public IGameplayEffects? GameplayEffects => Session?.GameplayEffects;

    /// <summary>How many guests are still to come.</summary>
    public int EstimatedClients => Session?.ClientsLeftToSpawn ?? 0;

    public double EstimatedTimeInSec => Session?.RemainingTime ?? 0;
    public double LevelBonusTime => Session?.BonusTime ?? 0;
    public LevelEarningsLedger? OperationController => Session?.OperationController;
    public LevelRewardList? CompletionRewards => Session?.CompletionRewards;
}
