using System.Linq;
using Game.Config;
using Game.Equipment;

namespace Game.Tests.Equipment;

/// <summary>An oven bakes alone what the waiter puts into it.</summary>
public sealed class OvenTests() : CafeTest(restaurant: 4)
{
    [Fact]
    public void An_oven_takes_a_raw_cake_and_keeps_the_baked_one_until_it_is_fetched()
    {
        Open();
        LetSomebodyWait();
        var (hands, oven) = (Context.AgentManager.WaiterHands!, Machine("Oven"));
        GiveWaiter(ItemCode.Food1);
        GiveWaiter(ItemCode.Food1);
        Tap(oven);
        PlayUntil(() => oven.IsWorking.Value, "it bakes");
        Assert.Single(hands.Items);
        Play(6);
        Tap(oven);   // it is full, and takes the second one all the same
        Play(6);
        Assert.Equal((0, false), (hands.Items.Count, oven.IsWorking.Value));
        for (var cakes = 1; cakes <= 2; cakes++)
        {
            Tap(oven);
            Play(6);
            Assert.Equal(cakes, hands.Items.Values.Count(item => item.Code == ItemCode.Food2));
        }
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_comes_too_early_with_a_raw_cake_takes_the_baked_one_and_a_second_tap_puts_the_raw_one_in(bool isTappedTwice)
    {
        Open();
        LetSomebodyWait();
        var (hands, oven) = (Context.AgentManager.WaiterHands!, Machine("Oven"));
        GiveWaiter(ItemCode.Food1);
        GiveWaiter(ItemCode.Food1);
        Tap(oven);
        for (var step = 0; step < 1000 && !oven.IsWorking.Value; step++)
            Play(Step);
        Play(Cafe.EquipmentDB.Get<MachineConfig>(oven.Code)!.Period - 0.6);
        Tap(oven);
        Play(0.2);
        if (isTappedTwice)
            Tap(oven);
        Play(1.2);
        ItemCode[] carried = isTappedTwice ? [ItemCode.Food2] : [ItemCode.Food1, ItemCode.Food2];
        Assert.Equal(carried, hands.Items.Values.Select(static item => item.Code).Order());
        Assert.Equal(isTappedTwice, oven.IsWorking.Value);
    }
}
