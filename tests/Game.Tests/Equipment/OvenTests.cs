using System.Linq;
using Game.Config;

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
}
