using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.EnumExtensions;

namespace Game.Level;

/// <summary>
/// One level that is played, or the restaurant that idles behind the menu. Everything in it moves in steps that
/// <see cref="FixedTick"/> takes, and what the player does waits for the next of them.
/// </summary>
public sealed partial class GameSession : IDisposable
{
    static uint _sessions;

    readonly CompositeDisposable _disposables = [];
    readonly CancellationTokenSource _cancellation = new();
    readonly CompositeDisposable[] _lifetimes = [.. EnumTools<SessionState>.Values.Select(static _ => new CompositeDisposable())];
    readonly StationSet[] _stations = [.. EnumTools<SessionState>.Values.Select(static _ => new StationSet())];
    StationSet _allStations = new();
    ClientSpawner? _spawner;
    SecondChanceController _secondChance = null!;
    LevelFailFlow _failFlow = null!;
    LevelSpendTracker _spending = null!;
    PlayerModel? _player;
    bool _isStopped, _isDisposed;

    /// <summary>Also raised with the end of the session, as <see cref="SessionState.Undefined"/>.</summary>
    public event Action<SessionState>? StateChanged;

    /// <summary>Counts the sessions of this run of the program, from 1.</summary>
    public uint SessionId { get; } = ++_sessions;

    /// <summary>None once the session is disposed.</summary>
    public LevelJConfig? LevelConfig { get; private set; }

    public SessionState State { get; private set; }

    /// <summary>The result is known, and nothing moves any more.</summary>
    public bool IsFinished { get; private set; }

    /// <summary>Seconds, like the next two.</summary>
    public double Duration { get; private set; }

    public double RemainingTime { get; private set; }

    /// <summary>What a second chance has added.</summary>
    public double BonusTime { get; private set; }

    public GameEvents Events { get; private set; } = null!;
    public GameFeatures GameFeatures { get; private set; } = null!;
    public UserActionQueue UserActions { get; private set; } = null!;
    public LevelEarningsLedger OperationController { get; } = new();
    public AgentManager AgentManager { get; private set; } = null!;
    public RestaurantSounds? RestaurantSounds { get; private set; }
    public RestaurantView RestaurantView { get; private set; } = null!;
    public LevelGoalStation Targets { get; private set; } = null!;
    public ITableStation Tables { get; private set; } = null!;
    public IToiletStation Toilet { get; private set; } = null!;
    public IClientRegistry Clients => _spawner!;
    public IGameplayEffects GameplayEffects { get; } = new FreezeLocks();
    public RestaurantConfig Restaurant { get; private set; } = null!;
    public FormulasEvaluator Formulas { get; private set; } = null!;
    public ModifiersContext Modifiers { get; private set; } = null!;

    public EquipmentData Equipment { get; private set; } = null!;

    /// <summary>None where the player has nothing.</summary>
    public ICurrencyWallet? Wallet { get; private set; }

    /// <summary>None where nobody sees what guests pay.</summary>
    public ParticleControllerContext? Particles { get; private set; }

    public WishPriceCalculator PriceCalculator { get; private set; } = null!;

    /// <summary>Given out when the level is won.</summary>
    public LevelRewardList CompletionRewards { get; } = new();

    public int SpawnedClients => _spawner?.SpawnedClients ?? 0;

    public int ClientsLeftToSpawn => _spawner?.ClientsLeftToSpawn ?? 0;

    public void Init(LevelSessionSetup setup)
    {
        if (_isDisposed)
            return;
        (LevelConfig, RestaurantView, AgentManager, Events, GameFeatures, UserActions, RestaurantSounds) =
            (setup.Level, setup.View, setup.Agents, setup.Events, setup.Features, setup.UserActions, setup.Sounds);
        (Restaurant, Formulas, Modifiers, Particles) = (setup.Restaurant, setup.Formulas, setup.Modifiers, setup.Particles);
        (Equipment, Wallet) = (setup.Equipment ?? new(), setup.Wallet);
        Duration = RemainingTime = setup.Level.Duration;
        PriceCalculator = new(setup.Formulas, setup.Restaurant, setup.Modifiers);
        _player = setup.Player;
        _secondChance = new(this, setup.Wallet as CurrencyModel, setup.Boosts);
        CreateStations(setup.Level, setup.Restaurant.ItemsDB);
        _spawner = new(PlanClients(setup), this, setup.ClientViews);
        _spawner.PreloadViewsAsync().Forget();
        _failFlow = new(_secondChance, Events, GameFeatures);
        _spending = new(setup.Boosts, Events, Formulas);
        _spending.Initialize();
        _disposables.Add(_spending);
        Targets.Init(this);   // the goal is shown before anybody plays
    }

    ClientSequenceJConfig.DerandomizedSequence PlanClients(LevelSessionSetup setup)
    {
        var sequence = setup.Level.SequenceConfig.ConstructDerandomized(setup.ClientTraits ?? new(), setup.Restaurant, setup.Level.Number, new());
        var flags = ClientSequenceJConfig.NodeFlags.None;
        if (!GameFeatures.IsEnabled(GameFeature.GameSessionClientsDontBlockOtherSpawns))
            flags |= ClientSequenceJConfig.NodeFlags.BlockOtherSpawns;
        if (!GameFeatures.IsEnabled(GameFeature.GameSessionFiniteTimers))
            flags |= ClientSequenceJConfig.NodeFlags.InfinityTimeouts;
        foreach (var node in sequence.Nodes)
            node.Flags |= flags;
        return sequence;
    }

    public void Start()
    {
        if (!_isDisposed)
            Events.OnSessionStart.Invoke();
    }

    /// <summary>The stations of each state, in the order of their steps. Those that both have are the same objects.</summary>
    void CreateStations(LevelJConfig level, ItemsDB items)
    {
        var (stall, reception, tables, vending, buffet, toilet, exit) = (new StallStation(), new ReceptionStation(), new TableStation(),
            new VendingStation(), new BuffetStation(), new ToiletStation(), new ExitStation());
        (Targets, Tables, Toilet) = (new(level), tables, toilet);

        _stations[(int)SessionState.Hold].AddRange([tables, stall, reception, new MachineCallStation(), new HeaterDisplayStation(),
            toilet, vending, buffet, exit, Targets]);
        _stations[(int)SessionState.Play].AddRange([stall, reception, tables, toilet, vending, buffet, exit,
            .. MachinesFor(items), new TimerTickStation(), new HeaterStation(), Targets]);

        _allStations = _stations[(int)SessionState.Hold] | _stations[(int)SessionState.Play];
        _disposables.Add(_allStations);
    }

    /// <summary>One for each item, and for all that composed ones are made of.</summary>
    static IEnumerable<ProductionMachineStation> MachinesFor(ItemsDB items)
    {
        var codes = new List<ItemCode>();
        foreach (var item in items)
            Collect(item);
        return codes.Select(static code => new ProductionMachineStation(code));

        void Collect(BaseItemConfig item)
        {
            if (codes.Contains(item.Code))
                return;
            codes.Add(item.Code);
            if (item is not CompositeOrderableItemConfig composite)
                return;
            foreach (var component in composite.PrimaryRecipe.Components)
                Collect(component);
        }
    }

    public void SetState(SessionState state)
    {
        if (_isDisposed || state == State)
            return;
        GetStateLifetimeDisposables(State).Clear();
        State = state;
        Stations.Init(this);
        (BonusTime, _secondsToEnd) = (0, 0);
        CoreHub.TimeTools.ResetModel();
        // A tap from before would wait until the clock comes to its time again, and hold up all others.
        UserActions.Clear();
        AgentManager.Stop(emptyHands: true);
        StateChanged?.Invoke(state);
    }

    /// <summary>What is added here ends when the session leaves that state.</summary>
    public CompositeDisposable GetStateLifetimeDisposables(SessionState state) => _lifetimes[(int)state];

    StationSet Stations => _stations[(int)State];

    /// <summary>One step of the model.</summary>
    public void FixedTick(double seconds)
    {
        if (_isDisposed || LevelConfig == null)
            return;
        if (IsFinished)
        {
            UserActions.Clear();
            return;
        }
        RunClock();
        _spawner!.FixedTick(seconds);
        EndWithoutClients((float)seconds);
        UserActions.Release();
        Stations.FixedStep(seconds);
    }

    /// <summary>One frame.</summary>
    public void Tick(double seconds)
    {
        if (_isDisposed || LevelConfig == null || IsFinished)
            return;
        _spawner!.FrameTick(Time.UnscaledDelta);
        Stations.FrameStep(seconds);
    }

    void RunClock()
    {
        if (State != SessionState.Play)
            return;
        RemainingTime = Math.Max(0, Duration + BonusTime - CoreHub.TimeTools.ModelTime);
        // When everybody has been served, coins and smiles that still fly decide how the level ends.
        if (RemainingTime == 0 && HasGuests)
            FinishLevel("", LevelEndReason.RunOutMainTime);
    }

    void Stop()
    {
        if (_isStopped || _isDisposed)
            return;
        _isStopped = true;
        _allStations.Stop();
        AgentManager.Stop(emptyHands: true);
        _spawner?.ReleaseAll();
    }

    /// <summary>Lets the next guest come now.</summary>
    public void ForceSpawnClient() => _spawner?.ForceSpawn();

    /// <summary>Offers the guest's wish to the stations of the present state.</summary>
    public void BindCurrentWish(Client client) => Stations.BindCurrentWish(client);

    public bool TryGetClient(string id, [NotNullWhen(true)] out Client? client)
    {
        client = null;
        return _spawner != null && _spawner.TryGetClient(id, out client);
    }

    public bool TryGetMachine(ItemCode code, [NotNullWhen(true)] out IProductionMachine? machine)
    {
        foreach (var station in _allStations)
        {
            if (station is not IProductionMachine found || found.Code != code)
                continue;
            machine = found;
            return true;
        }
        machine = null;
        return false;
    }

    public void AddBonusTime(double seconds)
    {
        if (!_isDisposed)
            BonusTime += seconds;
    }

    public void ResetTargetsForSecondChance() => Targets.ResetConstraintStats();

    /// <summary>Takes their waiting tasks from all agents.</summary>
    public void ResetAgentsOperations() => AgentManager.CancelAllTasks();

    public void Dispose()
    {
        if (_isDisposed)
            return;
        Events.OnSessionEnd.Invoke();
        State = SessionState.Undefined;
        StateChanged?.Invoke(State);
        Stop();
        _isDisposed = true;
        _cancellation.Cancel();
        _cancellation.Dispose();
        _disposables.Dispose();
        _spawner?.Dispose();
        foreach (var lifetime in _lifetimes)
            lifetime.Dispose();
        LevelConfig = null;
    }
}
