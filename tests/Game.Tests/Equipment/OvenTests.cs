using System.Linq;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.Equipment;

/// <summary>An oven bakes alone what the waiter puts into it.</summary>
public sealed class OvenTests() : CafeTest(restaurant: 4)
{
    [Fact]
    public void Who_puts_a_raw_cake_into_the_oven_takes_along_the_baked_one()
    {
        var (hands, oven) = BringTwoCakes();
        PlayUntil(() => oven.IsWorking.Value, "it bakes");
        Assert.Single(hands.Items);
        Play(6);
        Tap(oven);
        Play(0.2);
        Assert.True(oven.IsWorking.Value);
        Assert.Equal([ItemCode.Food2], hands.Items.Values.Select(static item => item.Code));
        Play(6);
        Tap(oven);
        Play(6);
        Assert.Equal([ItemCode.Food2, ItemCode.Food2], hands.Items.Values.Select(static item => item.Code));
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_oven_that_is_full_takes_a_raw_cake_from_a_waiter_who_has_something_else_to_do()
    {
        var (hands, oven) = BringTwoCakes();
        Play(8);
        Waiter.SetPosition(Room.Transform.Find("WaiterStart")!.Position);
        Tap(oven);
        Play(0.1);
        Tap(Machine("CleanerStorage"));
        Play(8);
        Assert.Equal([ItemCode.Cleaner], hands.Items.Values.Select(static item => item.Code));
        Tap(oven);
        Play(6);
        Assert.Equal([ItemCode.Cleaner, ItemCode.Food2], hands.Items.Values.Select(static item => item.Code).Order());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("PinkGlaze", "BlueGlaze"), InlineData("BlueGlaze", "PinkGlaze")]
    public void A_cake_gets_two_colours_whichever_comes_first(string first, string second)
    {
        Open(level: 22);
        LetSomebodyWait();
        GiveWaiter(ItemCode.Food2);
        Tap(Machine(first));
        Tap(Machine(second));
        Play(12);
        Assert.Equal([ItemCode.Food5], Context.AgentManager.WaiterHands!.Items.Values.Select(static item => item.Code));
    }

    /// <summary>The player may be impatient and tap once more meanwhile, or fill both hands.</summary>
    [Theory]
    [InlineData(1, false), InlineData(1, true), InlineData(2, false)]
    public void Who_comes_too_early_with_a_raw_cake_waits_until_he_can_put_it_in(int cakes, bool isTappedTwice)
    {
        var (hands, oven) = BringTwoCakes();
        for (var step = 0; step < 1000 && !oven.IsWorking.Value; step++)
            Play(Step);
        if (cakes == 2)
            GiveWaiter(ItemCode.Food1);
        Tap(oven);
        Play(0.5);
        if (isTappedTwice)
            Tap(oven);
        Play(Cafe.EquipmentDB.Get<MachineConfig>(oven.Code)!.Period);
        Assert.True(oven.IsWorking.Value);
        ItemCode[] carried = cakes == 2 ? [ItemCode.Food1, ItemCode.Food2] : [ItemCode.Food2];
        Assert.Equal(carried, hands.Items.Values.Select(static item => item.Code).Order());
    }

    /// <summary>The waiter has two raw cakes in his hands, and goes to the oven with them.</summary>
    (IAgentHands Hands, ProductionMachineViewPlacement Oven) BringTwoCakes()
    {
        Open();
        LetSomebodyWait();
        GiveWaiter(ItemCode.Food1);
        GiveWaiter(ItemCode.Food1);
        var oven = Machine("Oven");
        Tap(oven);
        return (Context.AgentManager.WaiterHands!, oven);
    }
}
