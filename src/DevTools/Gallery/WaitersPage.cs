using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Everything that the waiter does and says, side by side: nobody should need the words below.</summary>
static class WaitersPage
{
    const int InRow = 6;

    static readonly ObservableCountdownTimer _work = new(8);

    [DrawnAs("gallery/waiters")]
    static void Show()
    {
        Drawables.AddCamera().OrthographicSize = 6.6f;
        new SceneObject("Core").Add<CoreBehaviour>().Enabled = false;   // it is only there for its clocks
        var hints = HintsPage.MakeManager();
        PlacementHints.Manager = hints;
        var items = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(1)!.ItemsDB;
        var coffee = items.Get(ItemCode.Drink1)!;
        var waffle = items.Get(ItemCode.Food1)!;
        var cloth = items.Get(ItemCode.Cleaner)!;
        _work.Tick(3);
        var number = 0;
        var turn = 0.5;   // seconds, for one speaks after the other
        Add("waits");
        Add("carries one thing", carries: [coffee]);
        Add("carries two", carries: [coffee, waffle]);
        Add("to the right", carries: [coffee, waffle], side: FacingSide.Right);
        Add("fetches the cloth", carries: [cloth]);
        Add("runs faster than he can", runs: true, carries: [waffle]);
        Add("prepares something", AgentInteraction.ComplexInteraction, timer: _work);
        Add("cleans", AgentInteraction.WashInteraction);
        Add("presses a button", AgentInteraction.ButtonInteraction);
        Add("rubs", AgentInteraction.RubInteraction);
        Add("has won", AgentInteraction.Victory);
        Add("has lost", AgentInteraction.Failure);
        Add("hands are full", carries: [coffee, waffle], says: InventoryFullSignal.Instance);
        Add("not ready yet", says: ItemNotReadySignal.Instance);
        Add("one thing is missing", says: new ItemMissingSignal([coffee]));
        Add("two are missing", says: new ItemMissingSignal([coffee, waffle]));
        Add("nobody wants anything", says: EmptyOrderSignal.Instance);
        Add("no table is free", says: NoTablesSignal.Instance);

        void Add(string name, AgentInteraction interaction = AgentInteraction.None, FacingSide side = FacingSide.Left, bool runs = false,
            BaseItemConfig[]? carries = null, IAgentSignal? says = null, CountdownTimer? timer = null)
        {
            var place = new Vector3(number % InRow * 3.7f - 9.4f, 2.4f - number / InRow * 4.2f, 0);
            number++;
            var waiter = Assets.Template("templates/room/waiter")!.Copy(place, Quaternion.Identity);
            waiter.SetActive(true);
            var hands = new AgentHands(new());
            foreach (var item in carries ?? [])
                hands.TryAdd(item);
            var signals = new Emitter<IAgentSignal>();
            var body = waiter.Get<ServentaAgentView>()!;
            body.BindModel(new(hands, signals, new ReactiveValue<FacingSide>(side), new ReactiveValue<AgentInteraction>(interaction),
                new ReactiveValue<DishKind>(DishKind.Salad_1), new ReactiveValue<CountdownTimer?>(timer)));
            if (says != null)
            {
                FrameStreams.Timer(turn).Subscribe(_ => signals.OnNext(says));
                turn++;
            }
            if (runs)
            {
                body.SetVelocity(body.DefaultVelocity * 1.5f);
                waiter.Add<Running>();
            }
            var label = new SceneObject("Label", hints.Canvas!.Transform, typeof(RectTransform), typeof(Text)).Get<Text>()!;
            label.Content = name;
            label.Wraps = false;
            label.FontSize = 26;
            label.Alignment = Alignment.MiddleCenter;
            label.Transform.Position = hints.WorldToScreen(place - new Vector3(0, 0.3f, 0));
        }
    }

    /// <summary>Lets a waiter run on the spot, so that he stays in the picture.</summary>
    [UpdateOrder(1)]
    sealed class Running : Behaviour
    {
        protected override void OnUpdate() => SceneObject.GetInChildren<Animator>()!.SetFloat("Velocity", 3);
    }
}
