using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Tests.Level;
using Game.World;
using SVCore;
using Varnholt.Tools.FloatingHints;

namespace Game.Tests.Clients;

/// <summary>What hangs over guests. Nobody serves them but the test.</summary>
public sealed class WishBubbleTests : LevelTest
{
    const float Diameter = 132;   // of a large bubble, in units of the interface
    const string Coffee = "items/coffee-1", Waffle = "items/waffle-1";

    static readonly PatienceProfile _patience = new(0, 0, 10, 10, 10);

    readonly RestaurantConfig _cafe = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(1)!;
    readonly FloatingHintManager _hints;

    public WishBubbleTests()
    {
        new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>().Transform.Position = new(0, 4, 0);   // guests stand low enough for large bubbles
        _hints = Assets.Template("templates/framework/hints")!.Copy().Get<FloatingHintManager>()!;
        _hints.Canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas)).Get<Canvas>();
        _hints.Canvas!.Camera = new SceneObject("Interface").Add<Camera>();
        PlacementHints.Manager = _hints;
        StartLevel(seconds: 600);
    }

    OrderWishStep Order(params ItemCode[] items) => new([.. items.Select(code => _cafe.ItemsDB.Get(code)!)], 0, 1);

    /// <summary>A guest as he comes in a level, and the hold on what he wants.</summary>
    (Client Guest, WishServiceSession Wish) Invite(WishStep wish, double seconds = 0.5)
    {
        var view = Assets.Template("templates/people/Girl1")!.Copy().Get<ClientView>()!;
        var guest = view.SceneObject.Add<Client>();
        guest.Initialize(view, "guest", [wish, new TableIdleWishStep()], null, Session);
        var service = guest.CreateWishToken((StationBase)Session.Tables);
        service.StartPatience(_patience, static () => { }, autoDispose: false);
        ((ClientSpawner)Session.Clients).Add(guest);
        Play(seconds);
        return (guest, service);
    }

    T[] Shown<T>() where T : FloatingHint => [.. _hints.Canvas!.Transform.SceneObject.GetAllInChildren<T>().Where(static hint => !hint.IsReleased)];

    static string[] Icons(WishBubble bubble) => [.. new[] { bubble.Sprite1.Value, bubble.Sprite2.Value }.OfType<Sprite>().Select(static icon => icon.Name)];

    [Fact]
    public void A_bubble_shows_what_is_still_to_be_brought()
    {
        var order = Order(ItemCode.Drink1, ItemCode.Food1);
        Invite(order);
        Assert.Equal([Coffee, Waffle], Icons(Shown<WishBubble>().Single()));
        order.TryDeliverItem(order.Items[0]);
        Play(0.1);
        Assert.Equal([Waffle], Icons(Shown<WishBubble>().Single()));
    }

    [Fact]
    public void The_waiter_asks_for_what_is_missing_until_he_carries_all_of_it()
    {
        var (hands, signals) = (new AgentHands(new()), new Emitter<IAgentSignal>());
        var waiter = Assets.Template("templates/room/waiter")!.Copy();
        waiter.SetActive(true);
        waiter.Get<ServentaAgentView>()!.BindModel(new(hands, signals, new ReactiveValue<FacingSide>(), new ReactiveValue<AgentInteraction>(), new ReactiveValue<DishKind>(), new ReactiveValue<CountdownTimer?>()));
        var items = Order(ItemCode.Drink1, ItemCode.Drink1).Items;
        signals.OnNext(new ItemMissingSignal(items));
        Play(0.5);
        Assert.Single(Shown<WaiterSpeechBubble>());
        hands.TryAdd(items[0]);
        Play(0.1);
        Assert.Single(Shown<WaiterSpeechBubble>());
        hands.TryAdd(items[1]);
        Play(0.1);
        Assert.Empty(Shown<WaiterSpeechBubble>());
    }

    [Fact]
    public void Bubbles_of_neighbours_hide_little_of_each_other()
    {
        var (left, _) = Invite(Order(ItemCode.Drink1));
        Play(1);
        Assert.Equal(1, Shown<WishBubble>().Single().Get<BubbleSide>()!.Side);
        var (right, _) = Invite(Order(ItemCode.Food1), 0);
        right.View.OverridePosition(left.View.Transform.Position + new Vector3(0.6f, 0, 0));
        Play(1);
        var bubbles = Shown<WishBubble>();
        var way = bubbles[0].GetCenterTransform()!.Position - bubbles[1].GetCenterTransform()!.Position;
        Assert.True(way.Length() > Diameter * 0.8f * bubbles[0].Transform.WorldScale.Y, $"{way}");
    }

    [Fact]
    public void A_bubble_hangs_beside_the_head_when_there_are_faces_above_it()
    {
        var (guest, _) = Invite(Order(ItemCode.Drink1));
        Play(1);
        var bubble = Shown<WishBubble>().Single().Get<BubbleSide>()!;
        Assert.False(bubble.IsBeside);
        foreach (var x in (float[])[-0.5f, 0.5f])
        {
            var order = Order(ItemCode.Food1);
            var (other, _) = Invite(order, 0);
            order.PatienceTimer!.SetPaused(true);   // so that only his face counts
            other.View.OverridePosition(guest.View.Transform.Position + new Vector3(x, 1.4f, 0));
        }
        Play(1);
        Assert.True(bubble.IsBeside);
    }

    [Fact]
    public void Whatever_else_is_shown_finds_room_beside_a_bubble()
    {
        Invite(Order(ItemCode.Drink1));
        Play(1);
        var bubble = Shown<WishBubble>().Single();
        var below = bubble.GetCenterTransform()!.Position - new Vector3(0, 20 * bubble.Transform.WorldScale.Y, 0);
        var room = BubbleSide.FindRoom(below, 20);
        Assert.True(room.Y < below.Y, "it went another way than the nearest");
        Assert.Equal(room, BubbleSide.FindRoom(room, 19));
        Assert.NotEqual(room, BubbleSide.FindRoom(room, 30));
    }

    [Theory]
    [InlineData("paused"), InlineData("shown by the table"), InlineData("counted by the station")]
    public void A_wish_is_hidden_while_it_is(string so)
    {
        var order = Order(ItemCode.Drink1);
        var (guest, _) = Invite(order);
        Hide(true);
        Play(1);
        Assert.Empty(Shown<WishBubble>());
        Hide(false);
        Play(1);
        Assert.Equal([Coffee], Icons(Shown<WishBubble>().Single()));

        void Hide(bool isHidden)
        {
            if (so == "paused")
                order.PatienceTimer!.SetPaused(isHidden);
            else if (so == "shown by the table")
                guest.View.AllowSelfBubbles(!isHidden);
            else
                order.OwnsTimer = !isHidden;
        }
    }

    [Fact]
    public void A_small_bubble_gives_way_to_a_large_one_in_a_moment_and_one_that_leaves_lets_taps_through()
    {
        var (guest, wish) = Invite(new TableRequestWishStep());
        guest.View.SetQueueIndex(1);
        Play(0.5);
        var small = Shown<WishBubble>().Single();
        guest.View.SetQueueIndex(0);
        Play(0.05);
        var large = Shown<WishBubble>().Single();
        Assert.NotSame(small, large);
        Assert.True(((IRaycastFilter)large).IsRaycastLocationValid(default, null));
        wish.Complete(new(WishStep.Outcome.Success));
        Play(0.05);
        Assert.False(((IRaycastFilter)large).IsRaycastLocationValid(default, null));
    }

    [Theory]
    [InlineData(true, true, false), InlineData(true, false, true), InlineData(false, true, true)]
    public void A_new_order_leaves_a_tap_to_what_it_has_just_covered_if_that_can_be_tapped(bool isOrder, bool isAnythingBehind, bool isTaken)
    {
        Invite(isOrder ? Order(ItemCode.Drink1) : new ReceptionPayWish(), 0.1);
        var place = Camera.Main!.Transform.Position + new Vector3(3, 0, 0);
        if (isAnythingBehind)
            new SceneObject("Desk", null, typeof(BoxCollider), typeof(ZRayReceiver)).Transform.Position = place with { Z = 0 };
        Assert.Equal(isTaken, TakesTaps());
        Play(0.5);
        Assert.True(TakesTaps());

        bool TakesTaps() => Shown<WishBubble>().Single().Get<IRaycastFilter>()!.IsRaycastLocationValid(Camera.Main!.WorldToScreen(place).AsVector2(), null);
    }

    /// <summary>The small bubble of the second in line often hangs before the first.</summary>
    [Theory]
    [InlineData(true, true, true), InlineData(false, true, false), InlineData(false, false, true)]
    public void The_bubble_of_a_guest_who_cannot_be_helped_leaves_taps_to_what_it_covers(bool canBeHelped, bool isAnythingBehind, bool isTaken)
    {
        var (guest, _) = Invite(new TableRequestWishStep());
        guest.CreateViewToken(new Line { CanHelp = canBeHelped });
        var place = Camera.Main!.Transform.Position + new Vector3(3, 0, 0);
        if (isAnythingBehind)
            new SceneObject("First in line", null, typeof(BoxCollider), typeof(ZRayReceiver)).Transform.Position = place with { Z = 0 };
        Assert.Equal(isTaken, Shown<WishBubble>().Single().Get<IRaycastFilter>()!.IsRaycastLocationValid(Camera.Main!.WorldToScreen(place).AsVector2(), null));
    }

    sealed class Line : StationBase
    {
        public bool CanHelp;

        public override bool CanBeTapped(string clientId) => CanHelp;

        protected override void OnInit() { }
    }

    [Fact]
    public void A_guest_takes_a_tap_while_a_bubble_hangs_over_him()
    {
        var (guest, _) = Invite(Order(ItemCode.Drink1));
        Assert.True(TapChest());
        guest.View.AllowSelfBubbles(false);
        Play(1);
        Assert.False(TapChest());   // the table behind him hears it

        bool TapChest()
        {
            var (feet, hits) = (guest.View.Transform.Position, new List<RayHit>());
            Physics.At(new(feet.X, feet.Y + 1.5f), Physics.AllLayers, hits);
            return hits.Any(static hit => hit.Collider.Get<IRayBeginReceiver>()?.CastBegin(0, 0, 0) == true);
        }
    }

    [Fact]
    public void A_wish_that_was_hidden_before_its_picture_had_come_is_shown_later()
    {
        var (guest, _) = Invite(Order(ItemCode.Drink1), Step);
        guest.View.AllowSelfBubbles(false);
        Play(1);
        guest.View.AllowSelfBubbles(true);
        Play(1);
        Assert.Equal([Coffee], Icons(Shown<WishBubble>().Single()));
    }

    [Fact]
    public void Patience_runs_out_in_one_colour_over_the_next()
    {
        var (guest, _) = Invite(Order(ItemCode.Drink1));
        var (bubble, tiers) = (Shown<WishBubble>().Single(), guest.View.WishView!.ColorTiers);
        Play(4.5);
        Assert.Equal((tiers[2], tiers[3], 0.5f), (bubble.FillColor.Value, bubble.BaseColor.Value, MathF.Round(bubble.Phase.Value, 1)));
        Play(20);
        Assert.Equal((tiers[4], tiers[5], 0.5f), (bubble.FillColor.Value, bubble.BaseColor.Value, MathF.Round(bubble.Phase.Value, 1)));
    }

    [Fact]
    public void Who_comes_to_the_head_of_a_line_shows_his_wish_large()
    {
        var (guest, _) = Invite(new TableRequestWishStep());
        var large = Shown<WishBubble>().Single().Descriptor;
        guest.View.SetQueueIndex(2);
        Play(1);
        Assert.NotEqual(large, Shown<WishBubble>().Single().Descriptor);
        guest.View.SetQueueIndex(0);
        Play(1);
        Assert.Equal(large, Shown<WishBubble>().Single().Descriptor);
    }

    [Fact]
    public void Under_the_upper_edge_of_the_screen_there_is_room_for_a_small_one_only()
    {
        Invite(new TableRequestWishStep());
        var large = Shown<WishBubble>().Single().Descriptor;
        Camera.Main!.Transform.Position = default;
        Invite(new TableRequestWishStep());
        Assert.Contains(Shown<WishBubble>(), bubble => bubble.Descriptor != large);
    }

    [Fact]
    public void Who_comes_down_from_the_upper_edge_shows_his_wish_large_as_soon_as_there_is_room()
    {
        var room = Camera.Main!.Transform.Position;
        Camera.Main.Transform.Position = default;
        Invite(new TableRequestWishStep());
        var small = Shown<WishBubble>().Single().Descriptor;
        Camera.Main.Transform.Position = room;
        Play(1);
        Assert.NotEqual(small, Shown<WishBubble>().Single().Descriptor);
    }

    [Fact]
    public void A_tap_on_a_wish_reaches_whoever_has_the_guest_but_not_when_it_is_leaving()
    {
        var (guest, service) = Invite(Order(ItemCode.Drink1));
        var body = guest.CreateViewToken((StationBase)Session.Tables);
        var taps = new List<string>();
        body.Clicked += taps.Add;
        var bubble = Shown<WishBubble>().Single();
        bubble.ProcessClick();
        service.CompleteAndRelease(new(WishStep.Outcome.Success));
        Play(0.1);
        bubble.ProcessClick();
        Assert.Equal(["guest"], taps);
    }

    [Fact]
    public void Wishes_go_with_the_guest()
    {
        Invite(Order(ItemCode.Drink1)).Guest.Kill();
        Play(0.1);
        Assert.Empty(Shown<WishBubble>());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Two_orders_at_a_table_share_a_bubble_whose_halves_lie_as_the_guests_sit(bool isMirrored)
    {
        Assets.Template("templates/framework/sound")!.Copy();
        var table = new SceneObject("Table").Add<CompositeWishBubbleController>();
        table.BubbleTemplate = Assets.Load<DoubleWishBubble>("templates/hints/wish-bubble-pair");
        table.Transform.LocalScale = new(isMirrored ? -1 : 1, 1, 1);
        var taps = new List<int>();
        table.Clicked.Subscribe(taps.Add);
        var (first, second) = (Order(ItemCode.Drink1), Order(ItemCode.Food1));
        Invite(first);
        table.SetWish(0, first);
        Play(0.1);
        Assert.Equal((false, 0), (table.IsVisible.Value, Shown<DoubleWishBubble>().Length));
        Invite(second);
        table.SetWish(1, second);
        Play(0.5);
        Assert.True(table.IsVisible.Value);
        var bubble = Shown<DoubleWishBubble>().Single();
        var halves = bubble.SceneObject.GetAllInChildren<Binding.ButtonCommandBinding>().OrderBy(static half => half.Transform.Position.X).ToArray();
        halves[0].Get<Button>()!.Clicked.Invoke();
        Assert.Equal([isMirrored ? 1 : 0], taps);
        Assert.Equal(1, SoundSystem.CountPlaying("event:/UI/Click"));
        Assert.All((Vector2[])[new(-70, 88), new(0, 110), new(0, 88), new(0, 15)], place => Assert.True(CanBeTouched(place), $"{place} of the bubble is deaf"));
        second.PatienceTimer!.SetPaused(true);
        Play(0.1);
        Assert.False(table.IsVisible.Value);
        Assert.False(((IRaycastFilter)bubble).IsRaycastLocationValid(default, null));   // while it fades, taps are for what stands behind it

        bool CanBeTouched(Vector2 place) => bubble.SceneObject.GetAllInChildren<UIRaycastTarget>()
            .Any(target => ((RectTransform)target.Transform).Rect.Contains(target.Transform.ToLocalPoint(target.GetInParents<DoubleWishBubble>()!.Transform.ToWorldPoint(new(place, 0))).AsVector2()));
    }
}
