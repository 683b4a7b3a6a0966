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
using Varnholt.Tools;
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
    LevelSessionSetup _setup = null!;
    StationSet _allStations = new();
    ClientSpawner? _spawner;
    SecondChanceController _secondChance = null!;
    LevelFailFlow _failFlow = null!;
    LevelSpendTracker _spending = null!;
    bool _isStopped, _isDisposed;

    /// <summary>Raised with every new state, and with <see cref="SessionState.Undefined"/> when the session ends.</summary>
    public event Action<SessionState>? StateChanged;

    /// <summary>Number of the session in this run of the program, from 1.</summary>
    public uint SessionId { get; } = ++_sessions;

    /// <summary>The level that is played; null once the session is disposed.</summary>
    public LevelJConfig? LevelConfig { get; private set; }

    public SessionState State { get; private set; }

    /// <summary>True when the result is known, and nothing moves any more.</summary>
    public bool IsFinished { get; private set; }

    /// <summary>How long the level lasts in seconds, without bonus time.</summary>
    public double Duration { get; private set; }

    /// <summary>Seconds until the time of the level runs out.</summary>
    public double RemainingTime { get; private set; }

    /// <summary>Seconds that second chances have added.</summary>
    public double BonusTime { get; private set; }

    public GameEvents Events => _setup.Events;
    public GameFeatures GameFeatures => _setup.Features;
    public UserActionQueue UserActions => _setup.UserActions;
    public LevelEarningsLedger OperationController { get; } = new();
    public AgentManager AgentManager => _setup.Agents;
    public RestaurantSounds? RestaurantSounds => _setup.Sounds;
    public RestaurantView RestaurantView => _setup.View;
    public LevelGoalStation Targets { get; private set; } = null!;
    public ITableStation Tables { get; private set; } = null!;
    public ReceptionStation Reception { get; private set; } = null!;
    public IToiletStation Toilet { get; private set; } = null!;
    public IClientRegistry Clients => _spawner!;
    public IGameplayEffects GameplayEffects { get; } = new FreezeLocks();
    public RestaurantConfig Restaurant => _setup.Restaurant;
    public FormulasEvaluator Formulas => _setup.Formulas;
    public ModifiersContext Modifiers => _setup.Modifiers;
    public EquipmentData Equipment { get; private set; } = null!;

    /// <summary>The player's money; null in a level that is played without a player.</summary>
    public ICurrencyWallet? Wallet => _setup.Wallet;

    /// <summary>Shows how money and rewards fly; null where nobody watches.</summary>
    public ParticleControllerContext? Particles => _setup.Particles;

    public WishPriceCalculator PriceCalculator { get; private set; } = null!;

    /// <summary>What the player gets besides money when the level is won.</summary>
    public LevelRewardList CompletionRewards { get; } = new();

    public int SpawnedClients => _spawner?.SpawnedClients ?? 0;

    public int ClientsLeftToSpawn => _spawner?.ClientsLeftToSpawn ?? 0;

    public void Init(LevelSessionSetup setup)
    {
        if (_isDisposed)
            return;
        _setup = setup;
        LevelConfig = setup.Level;
        Equipment = setup.Equipment ?? new();
        Duration = RemainingTime = setup.Level.Duration;
        PriceCalculator = new(setup.Formulas, setup.Restaurant, setup.Modifiers);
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
        var plan = setup.Level.SequenceConfig;
        var chance = new System.Random(RandomTools.Random.Next());   // other guests in each try, and the same ones where the run has a seed
        var sequence = plan.ConstructDerandomized(setup.ClientTraits ?? new(), setup.Restaurant, setup.Level.Number, chance);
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

    /// <summary>Makes the stations of each state, in the order of their steps. The states share those that both have.</summary>
    void CreateStations(LevelJConfig level, ItemsDB items)
    {
        var stall = new StallStation();
        var reception = new ReceptionStation();
        var tables = new TableStation();
        var toilet = new ToiletStation();
        var vending = new VendingStation();
        var buffet = new BuffetStation();
        var exit = new ExitStation();
        Tables = tables;
        Reception = reception;
        Toilet = toilet;
        Targets = new(level);

        _stations[(int)SessionState.Hold].AddRange([tables, stall, reception, new MachineCallStation(), new HeaterDisplayStation(),
            toilet, vending, buffet, exit, Targets]);
        _stations[(int)SessionState.Play].AddRange([stall, reception, tables, toilet, vending, buffet, exit,
            .. MachinesFor(items), new TimerTickStation(), new HeaterStation(), Targets]);

        _allStations = _stations[(int)SessionState.Hold] | _stations[(int)SessionState.Play];
        _disposables.Add(_allStations);
    }

    /// <summary>Makes a station for each item, and for everything that composed items are made of.</summary>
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
        BonusTime = 0;
        _secondsToEnd = 0;
        CoreHub.TimeTools.ResetModel();
        // A tap from before would wait until the clock comes to its time again, and hold up all others.
        UserActions.Clear();
        AgentManager.Stop(emptyHands: true);
        StateChanged?.Invoke(state);
    }

    /// <summary>Holds what ends when the session leaves this state.</summary>
    public CompositeDisposable GetStateLifetimeDisposables(SessionState state) => _lifetimes[(int)state];

    StationSet Stations => _stations[(int)State];

    /// <summary>Takes one step of the model.</summary>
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

    /// <summary>Shows one frame.</summary>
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
        if (RemainingTime == 0 && HasGuestsToServe)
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

    /// <summary>Takes all waiting tasks from the agents.</summary>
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
