using System.Linq;
using DevTools;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>Some levels are lost as soon as something is thrown away. Nobody should do that by mistake.</summary>
public sealed class NothingInTheBinTests : StartedGameTest
{
    const int FirstWithoutBin = 17;

    static GameSessionContext Level => Window<GameSessionContext>();

    static UIHUDInventoryContext Hands => Window<UIHUDInventoryContext>();

    static int Carried => Level.AgentManager.WaiterHands!.Items.Count;

    static void Begin(int restaurant, int level, ItemCode second = ItemCode.Drink1)
    {
        var id = new LevelId(restaurant, level);
        FastForward.BuyEquipment(id);
        FastForward.ToLevel(id);
        WaitFor<LevelState>();
        WaitForPlay();
        foreach (var item in (ItemCode[])[ItemCode.Drink1, second])
            Assert.True(Level.AgentManager.WaiterHands!.TryAdd(Level.Session!.Restaurant.ItemsDB.Get(item)!));
        GameLoop.Play(0.5);
    }

    static void Click(Vector2 place)
    {
        foreach (var kind in (DeviceEventKind[])[DeviceEventKind.MouseMoved, DeviceEventKind.MouseDown, DeviceEventKind.MouseUp])
            DeviceEvents.Add(new(kind) { Position = place });
        GameLoop.Play(0.1);
    }

    [Theory]
    [InlineData(FirstWithoutBin - 1, 0, 1)]      // no such rule
    [InlineData(FirstWithoutBin, 0, 2)]
    [InlineData(FirstWithoutBin, 0.3, 2)]        // a double click
    [InlineData(FirstWithoutBin, 0.8, 1)]
    [InlineData(FirstWithoutBin, 10, 2)]         // the sign has gone
    public void A_press_that_would_lose_the_level_is_asked_for_twice(int level, double pause, int kept)
    {
        Begin(1, level);
        var hand = PlaceOf(Hands.LeftHand.Value!);
        Click(hand);
        if (pause > 0)
        {
            GameLoop.Play(pause);
            Click(hand);
        }
        Assert.Equal(kept, Carried);
    }

    [Fact]
    public void A_press_after_a_pause_asks_again()
    {
        Begin(1, FirstWithoutBin);
        Hands.PressLeftHand();
        Press(Key.Escape);
        WaitFor<PauseState>();
        GameLoop.Play(1);
        Press(Key.Escape);
        WaitFor<LevelState>();
        GameLoop.Play(0.3);
        Hands.PressLeftHand();
        Assert.Equal(2, Carried);
    }

    [Fact]
    public void Hands_are_emptied_at_once_when_the_level_is_decided()
    {
        Begin(1, FirstWithoutBin);
        Level.Clients!.Restart(new());   // nobody is left, and nobody comes
        GameLoop.Play(1);
        Hands.PressLeftHand();
        Assert.Equal(1, Carried);
    }

    [Theory]
    [InlineData(FirstWithoutBin)]
    [InlineData(32)]   // there is a broom
    public void The_arrow_to_the_way_out_goes_when_the_player_pauses(int level)
    {
        Begin(1, level);
        Window<UIHUDTopbarContext>().PointAtWayOut();
        GameLoop.Play(0.2);
        Assert.Single(FindArrows());
        Press(Key.Escape);
        WaitFor<PauseState>();
        Assert.Empty(FindArrows());
    }

    static Animator[] FindArrows() =>
        [.. Window<UIHUDTopbarContext>().GetAllInChildren<Animator>().Where(static part => part is { Name: "Arrow", SceneObject.IsActive: true })];

    [Fact]
    public void A_tap_a_little_below_a_table_is_for_the_table()
    {
        Begin(1, FirstWithoutBin);
        var slot = (RectTransform)Hands.LeftHand.Value!;
        var top = slot.ToWorldPoint(new(slot.Rect.Center.X, slot.Rect.Max.Y - 2, 0));
        var tapped = 0;
        foreach (var placement in RestaurantView.View!.Placements.OfType<TableViewPlacement>().Where(static table => table.IsViewInstantiated))
            placement.ShownView!.OnClick += () => tapped++;
        Click(new(top.X, top.Y));
        Assert.Equal((1, 2), (tapped, Carried));
        var middle = slot.ToWorldPoint(new(slot.Rect.Center, 0));
        Click(new(middle.X, middle.Y));
        GameLoop.Play(1);
        Click(new(middle.X, middle.Y));
        Assert.Equal((1, 1), (tapped, Carried));
    }

    /// <summary>The waiter carries a cup that nobody wants and something else, and comes for a cloth.</summary>
    [Theory]
    [InlineData("1-17", 0, "Pause")]
    [InlineData("1-17", 0, null, ItemCode.Cleaner)]   // he has one already, and can clean
    [InlineData("1-32", 0, "Boosts")]
    [InlineData("1-32", 1, null)]   // somebody may sit down there, and want coffee
    [InlineData("1-32", 0, "Boosts", ItemCode.Drink1, 60)]   // nobody else can sit down with a guest who is still there
    [InlineData("4-14", 0, null, ItemCode.Food1)]            // the oven takes the raw cake
    [InlineData("6-13", 0, null, ItemCode.Fuel)]             // the fire takes the wood
    public void Who_can_neither_serve_nor_clean_is_shown_a_way_out(
        string level, int cleanTables, string? panel, ItemCode second = ItemCode.Drink1, double secondsToSit = 0)
    {
        Assert.True(LevelId.TryParse(level, out var id));
        Begin(id.Restaurant, id.Level, second);
        var room = RestaurantView.View!.Placements;
        Level.Clients!.Restart(new());
        AddGuest(new EnterReceptionWishStep(), new TableRequestWishStep(), new LeaveWishStep());
        foreach (var table in room.OfType<TableViewPlacement>().Where(static table => table.IsViewInstantiated).Skip(cleanTables))
            AddGuest(new AutoTableWishStep { AutoTableId = table.Id }, new GoToTableWishStep { PlaceImmediately = true },
                new TableIdleWishStep { IdleTime = secondsToSit }, new TableOutWish(), new LeaveWishStep());
        GameLoop.Play(8);
        room.OfType<ProductionMachineViewPlacement>().Single(static machine => machine.ProductCode == ItemCode.Cleaner).ShownView!.CastBegin(0, 0, 0);
        GameLoop.Play(3);
        var arrows = FindArrows();
        Assert.Equal(panel != null, arrows.Length == 1);
        Assert.All(arrows, arrow => Assert.Contains($"/{panel}/", arrow.SceneObject.Path, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(ItemCode.Universal, 0)]
    [InlineData(ItemCode.Drink1, 1)]
    public void Who_carries_a_dish_for_everybody_can_serve_whoever_has_ordered(ItemCode second, int arrows)
    {
        Begin(1, 32, second);
        var room = RestaurantView.View!.Placements;
        var waffle = Level.Session!.Restaurant.ItemsDB.Get(ItemCode.Food1)!;
        Level.Clients!.Restart(new());
        foreach (var table in room.OfType<TableViewPlacement>().Where(static table => table.IsViewInstantiated))
            AddGuest([new AutoTableWishStep { AutoTableId = table.Id }, new GoToTableWishStep { PlaceImmediately = true },
                .. table.GetClientSlotsCount == 1 ? (WishStep[])[new OrderWishStep([waffle], 0, 1) { Timeout = PatienceProfile.Infinite }] : [],
                new TableOutWish(), new LeaveWishStep()]);
        GameLoop.Play(8);
        room.OfType<ProductionMachineViewPlacement>().Single(static machine => machine.ProductCode == ItemCode.Cleaner).ShownView!.CastBegin(0, 0, 0);
        GameLoop.Play(3);
        Assert.Equal(arrows, FindArrows().Length);
    }
}
