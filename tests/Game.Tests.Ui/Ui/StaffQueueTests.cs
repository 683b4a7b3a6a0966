using System.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>The numbers over what the player has tapped.</summary>
public sealed class StaffQueueTests : StartedGameTest
{
    static GameSessionContext Session => Window<GameSessionContext>();

    static UIHUDWaiterQueueContext Display => Window<UIHUDWaiterQueueContext>();

    static IEnumerable<UIWaiterQueueElement> Marks => Display.GetAllInChildren<UIWaiterQueueElement>();

    static UIWaiterQueueElement Mark(string number) => Marks.Single(mark => mark.Text.Value == number);

    static IPlacement Find(string name) => (IPlacement)RestaurantView.View!.Placements.First(placement => placement.Name == name);

    static bool Send(IPlacement target, AgentType agent = AgentType.Waiter) => Session.AgentManager.TrySubmit(new(agent, Session.Targets!, target));

    [Fact]
    public void Each_thing_shows_when_its_turn_comes_and_what_is_too_much()
    {
        StartLevel(1, 3);
        var (table, machine) = (Find("TableSingle1"), Find("CoffeeMachine"));
        Assert.True(Send(table) && Send(machine) && Send(table));
        GameLoop.Play(0.05);
        Assert.Equal(3, Marks.Count());
        var (first, second, third) = (Mark("1").Transform.Position, Mark("2").Transform.Position, Mark("3").Transform.Position);
        Assert.True(third.X == first.X && third.Y > first.Y && second.X != first.X, $"{first}, {second}, {third}");

        Assert.True(Send(machine) && !Send(table));
        GameLoop.Play(0.05);
        Assert.True(Display.WaiterFailElement.Visible.Value && !Display.AdminFailElement.Visible.Value);
        Assert.Equal(first.X, Display.WaiterFailElement.Transform.Position.X);
        Assert.All(Marks, static mark => Assert.True(mark.Transform.LocalScale.X < 1, "nothing tells what he has to do before"));
        GameLoop.Play(2.1);
        Assert.False(Display.WaiterFailElement.Visible.Value);
        Assert.All(Marks, static mark => Assert.Equal(1, mark.Transform.LocalScale.X));

        Session.AgentManager.CancelAllTasks();
        GameLoop.Play(0.05);
        Assert.Empty(Marks);
        using var locked = Session.GameFeatures.Lock(this, GameFeature.AgentQueuesVisual);
        Assert.True(Send(machine));
        GameLoop.Play(0.05);
        Assert.Empty(Marks);
        Assert.Empty(Errors);
    }

    /// <summary>So it is each second for a waiter who waits for a dish.</summary>
    [Fact]
    public void A_task_that_is_taken_and_given_again_at_once_lets_no_mark_leap()
    {
        StartLevel(1, 3);
        Assert.True(Send(Find("TableSingle1")) && Send(Find("CoffeeMachine")));
        GameLoop.Play(0.4);
        var (staff, first) = (Session.AgentManager, Session.AgentManager.NextErrand(AgentType.Waiter)!);
        staff.RemoveTask(first);
        Assert.True(staff.TrySubmit(first, isNext: true));
        GameLoop.Play(0.05);
        Assert.Equal([1, 1], Marks.Select(static mark => mark.Transform.Find("Body")!.LocalScale.X));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]   // another room
    public void A_level_can_be_left_right_after_one_errand_too_many(int restaurant)
    {
        StartLevel(1, 3);
        var table = Find("TableSingle1");
        Assert.True(Send(table) && Send(table) && Send(table) && Send(table) && !Send(table));
        GameLoop.Play(0.05);
        Assert.True(Display.WaiterFailElement.Visible.Value);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(restaurant, 1)));
        CoreHub.States.SwitchToMainMenu(addToStack: true);
        WaitFor<MainMenuState>();
        GameLoop.Play(3);
        Assert.Empty(Errors);
    }
}
