using System.Threading;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Shows how two pizzas in two hands get everything, one topping at a time.</summary>
[LevelTutorial("mix-pizza", "3-22", LevelTutorialTrigger.Level)]
public sealed class MixPizzaTutorial : PizzaTutorial
{
    protected override async Task TeachAsync(CancellationToken token)
    {
        using var waiting = Actions.HoldWishTimers();
        object?[] waiter;
        using (Actions.LockInput())
        {
            await Actions.FillHandsAsync(Plain, token);
            waiter = await Actions.FindHandsAsync(token);
        }
        await SayAsync(1);
        await AskForAsync(WithCheese, 2, Cheese);
        await SayAsync(3);
        await AskForAsync(WithHerbs, 4, Herbs);
        await SayAsync(5);
        await AskForAsync(WithEverything, 6, Cheese);
        await AskForAsync(WithEverything, 7, Herbs, count: 2);
        await SayAsync(8);

        async Task SayAsync(int line)
        {
            using var light = Actions.Highlight(waiter);
            await Actions.ShowPhraseAsync(Phrase(line), PhraseOptions.PauseGame, token: token);
        }

        Task AskForAsync(ItemCode pizza, int line, EquipmentType machine, int count = 1) =>
            Actions.AskToFetchAsync(Phrase(line), Actions.FindMachinePlacement(machine), pizza, token, count, lit: waiter);
    }
}
