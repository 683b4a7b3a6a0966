using Engine;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Tests.Level;

/// <summary>A level in an empty room, without the rest of the game. Time passes only in <see cref="Play"/>.</summary>
public abstract class LevelTest : GameTest
{
    protected const double Step = 0.02;

    protected readonly GameEvents Events = new();
    protected readonly GameFeatures Features = new();
    protected readonly ModifiersContext Modifiers;
    protected readonly GameSessionContext Context;
    protected readonly FormulasEvaluator Formulas = new();
    protected readonly ServentaAgentView Waiter;

    protected LevelTest()
    {
        new SceneObject("Core").Add<CoreBehaviour>().Enabled = false;   // it is only there for its clocks
        Modifiers = new SceneObject("Modifiers").Add<ModifiersContext>();
        Context = new SceneObject("Session").Add<GameSessionContext>();
        NavigationGraph.Current = Straight();
        Waiter = AddAgent(AgentType.Waiter);
        Context.Initialize(Events, Features, Modifiers);
        new SceneObject("Steps").Add<Steps>().Context = Context;
        Formulas.ApplyGameConfig(new()
        {
            FormulasConfigPacket = new()
            {
                formulas =
                [
                    new() { solver = FormulaSolver.Step, type = FormulaId.PriceByTimer, values = [0, 1, 0, 1, 0.75, 0, 2, 0.5, 0] },
                    new() { solver = FormulaSolver.Step, type = FormulaId.ToiletUseDuration, values = [0, 4, 0] },
                    new() { solver = FormulaSolver.Step, type = FormulaId.WarmUpTime, values = [0, 6, 0] },
                ],
            },
        });
    }

    protected GameSession Session { get; set; } = null!;

    /// <summary>A long way from left to right, and no other.</summary>
    static NavigationGraph Straight()
    {
        var ways = new NavigationGraph();
        ways.Link(ways.Add("left", new(-20, 0, 0)), ways.Add("right", new(20, 0, 0)));
        return ways;
    }

    /// <summary>Somebody of the staff, without a figure.</summary>
    protected static ServentaAgentView AddAgent(AgentType type)
    {
        var agent = new SceneObject(type.ToString());
        agent.SetActive(false);
        agent.Add<WalkerAI>();
        var view = agent.Add<ServentaAgentView>();
        (view.Type, view.Agent) = (type, agent.Add<WalkerNavigationAgent>());
        agent.SetActive(true);
        return view;
    }

    /// <summary>Begins to play. Guests come in at the left and leave at the right, one unit away.</summary>
    protected void StartLevel(int seconds = 60, int level = 1, SessionState state = SessionState.Play, Action<LevelJConfig.IWriteAccess>? change = null)
    {
        var room = new SceneObject("Room").Add<RestaurantView>();
        room.ExitPoint = new SceneObject("Exit").Transform;
        room.ExitPoint.Position = new(1, 0, 0);
        StartLevel(new(), room, seconds, level, state, change);
    }

    protected void StartLevel(RestaurantConfig restaurant, RestaurantView room, int seconds = 60, int level = 1, SessionState state = SessionState.Play,
        Action<LevelJConfig.IWriteAccess>? change = null)
    {
        var config = new LevelJConfig { Duration = seconds };
        ((LevelJConfig.IWriteAccess)config).Number = new LevelId(1, level);
        change?.Invoke(config);
        Context.StartSession(SetupFor(config, restaurant, room));
        Session = Context.Session!;
        Context.SetState(state);
    }

    /// <summary>What a level needs at least.</summary>
    protected LevelSessionSetup SetupFor(LevelJConfig level, RestaurantConfig restaurant, RestaurantView room) => new()
    {
        Level = level,
        Restaurant = restaurant,
        View = room,
        Agents = Context.AgentManager,
        Events = Events,
        Features = Features,
        UserActions = new(),
        Formulas = Formulas,
        Modifiers = Modifiers,
    };

    protected Client AddGuest(params WishStep[] wishes) => AddGuest("guest", null, wishes);

    protected Client AddGuest(string id, ClientGroup? group, params WishStep[] wishes)
    {
        var o = new SceneObject(id);
        o.Add<WalkerAI>();
        var (view, client) = (o.Add<ClientView>(), o.Add<Client>());
        view.Agent = o.Add<WalkerNavigationAgent>();
        client.Initialize(view, id, wishes, group, Session);
        ((ClientSpawner)Session.Clients).Add(client);
        return client;
    }

    /// <summary>Notes how the level ends.</summary>
    protected List<string> FollowEnd()
    {
        var end = new List<string>();
        Events.OnLevelCompleted.AddListener(result => end.Add($"{result.IsCompleted} {result.Reason} by {result.Sender}"));
        return end;
    }

    protected static void Play(double seconds) => GameLoop.Play(seconds, Step);

    sealed class Steps : Behaviour
    {
        [NotAuthored] public GameSessionContext? Context;

        protected override void OnFixedUpdate() => Context!.FixedTick();

        protected override void OnUpdate() => Context!.Tick();
    }
}
