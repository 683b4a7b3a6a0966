using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Tests.Level;
using Game.World;

namespace Game.Tests.Equipment;

/// <summary>A level in the waffle café itself, or in another restaurant, with its equipment and its staff. The test is the player.</summary>
public abstract class CafeTest : LevelTest
{
    protected readonly RestaurantConfig Cafe;
    protected readonly RestaurantView Room;
    protected readonly ServentaAgentView Administrator;

    protected CafeTest(int restaurant = 1) : this(Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(restaurant)!) { }

    protected CafeTest(RestaurantConfig restaurant)
    {
        Cafe = restaurant;
        Room = Assets.Template(Cafe.TemplateKey)!.Copy().Get<RestaurantView>()!;
        NavigationGraph.Current = Assets.Load<NavigationGraph>(Cafe.TemplateKey + "-ways");
        Waiter.SetPosition(Room.Transform.Find("WaiterStart")!.Position);
        Administrator = AddAgent(AgentType.Admin);
        Events.OnAgentSpawned.Invoke(new(AgentType.Admin, Administrator));
    }

    /// <summary>Opens the café with all equipment that the player has at that level.</summary>
    protected void Open(int level = 1, SessionState state = SessionState.Play, int seconds = 600)
    {
        foreach (var placement in Room.Placements)
        {
            var config = Cafe.EquipmentDB.Get(placement.Code)!;
            var isThere = config.RestaurantLevelLock <= level;
            placement.SetLevel(isThere ? 0 : -1, out var isChanged);
            if (isChanged)
                placement.LoadViewAsync((IViewSource)config).Forget();
        }
        GameLoop.Play(1.6, Step);
        StartLevel(Cafe, Room, seconds, level, state);
    }

    /// <summary>A level without guests would be over.</summary>
    protected void LetSomebodyWait() => AddGuest("somebody else", null, new EnterReceptionWishStep(), new TableRequestWishStep());

    protected TableViewPlacement Table(string name) => (TableViewPlacement)Find(name);

    protected ReceptionViewPlacement Desk(string name = "Reception") => (ReceptionViewPlacement)Find(name);

    protected ProductionMachineViewPlacement Machine(string name) => (ProductionMachineViewPlacement)Find(name);

    BaseViewPlacement Find(string name) => Room.Placements.First(placement => placement.Name == name);

    protected static void Tap<TView>(ViewPlacement<TView> equipment) where TView : AnimatedViewBase => equipment.View.Value!.CastBegin(0, 0, 0);

    protected BaseItemConfig Item(ItemCode code) => Cafe.ItemsDB.Get(code)!;

    protected void GiveWaiter(ItemCode code) => Assert.True(Context.AgentManager.WaiterHands!.TryAdd(Item(code)));

    protected static void PlayUntil(Func<bool> isSo, string what)
    {
        for (var seconds = 0; seconds < 60; seconds++)
        {
            if (isSo())
                return;
            Play(1);
        }
        Assert.Fail($"It never happened: {what}");
    }

    protected Client LetGuestWaitForTable()
    {
        var guest = AddGuest("guest", null, Visit());
        PlayUntil(() => guest.CurrentWish is TableRequestWishStep, "the guest stands in line");
        return guest;
    }

    /// <summary>Waits until a guest on his way still has so many seconds to walk to the desk.</summary>
    protected void WalkUntil(Client guest, double secondsLeft, string desk = "Reception")
    {
        var front = Desk(desk).GetLineCoordinates(0).Position;
        while ((guest.Transform.Position - front).Length() > secondsLeft * guest.Velocity.Value)
            Play(Step);
        Assert.True(guest.CurrentWish is EnterReceptionWishStep or ReceptionWishStep);
    }

    /// <summary>Somebody has just left the table, and the waiter begins to wipe it.</summary>
    protected void Wipe(TableViewPlacement table)
    {
        AddGuest("early", null, new AutoTableWishStep { AutoTableId = table.Id }, new GoToTableWishStep { PlaceImmediately = true }, new TableOutWish(), new LeaveWishStep());
        PlayUntil(() => StateOf(table) == CleanState.Dirty, "the guest leaves his plate");
        GiveWaiter(ItemCode.Cleaner);
        Tap(table);
        for (var step = 0; step < 1000 && StateOf(table) == CleanState.Dirty; step++)
            Play(Step);
        Assert.Equal(CleanState.Cleaning, StateOf(table));
    }

    protected static CleanState StateOf(TableViewPlacement table) => (CleanState)table.View.Value!.Animator!.GetInteger("TableState");

    /// <summary>True while the table calls for attention, because the player chooses one for a guest.</summary>
    protected static bool IsOffered(TableViewPlacement table) => table.View.Value!.Animator!.GetBool("IsHighlighted") && table.View.Value.Animator.GetBool("IsSelectable");

    /// <summary>All that a guest wants from the door to the door.</summary>
    protected static WishStep[] Visit(params WishStep[] atTable) => [new EnterReceptionWishStep(), new TableRequestWishStep { Timeout = Minutes }, new ReceptionLeaveWishStep(),
        new GoToTableWishStep(), .. atTable, new TableOutWish(), new ReceptionWishStep(), new ReceptionPayWish { Timeout = Minutes }, new ReceptionLeaveWishStep(), new LeaveWishStep()];

    protected OrderWishStep Order(params ItemCode[] items) => new([.. items.Select(Item)], 0, 1) { Timeout = Minutes };

    protected static PatienceProfile Minutes => new(0, 0, 120, 60, 60);
}
