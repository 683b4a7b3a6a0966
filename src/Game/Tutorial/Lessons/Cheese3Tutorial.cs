using System.Threading;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

/// <summary>
/// Teaches toppings: the first guest wants cheese on his pizza, the next one everything. What the waiter has in his hands already need not
/// be made again.
/// </summary>
[LevelTutorial("cheese-3", "3-21", LevelTutorialTrigger.Level)]
public sealed class Cheese3Tutorial : PizzaTutorial
{
    static readonly EquipmentType[] _machines = [Oven, Cheese, Herbs];   // in the order of the lines about them

    protected override async Task TeachAsync(CancellationToken token)
    {
        using var patience = Actions.HoldPatience();
        using var alone = GameFeatures.Lock(this, GameFeature.ClientsAutoSpawn);
        await TeachOrderAsync(WithCheese, firstLine: 1, lastLine: 3, token);
        (await TutorialActions.WaitForSessionAsync(token)).ForceSpawnClient();
        await TeachOrderAsync(WithEverything, firstLine: 4, lastLine: 7, token);
    }

    /// <summary>Lets the player make a pizza and serve it.</summary>
    /// <param name="firstLine">The line about the oven. Those about the cheese and the herbs follow it.</param>
    /// <param name="lastLine">The line about the guest.</param>
    async Task TeachOrderAsync(ItemCode pizza, int firstLine, int lastLine, CancellationToken token)
    {
        var (guest, _) = await TutorialActions.FindOrderAsync(pizza, token);
        var session = await TutorialActions.WaitForSessionAsync(token);
        var hands = await Actions.NeedWaiterHandsAsync(token);
        session.AgentManager.ClearQueue(AgentType.Waiter);
        await LetWaiterFinishAsync(token);

        var table = Actions.AtTable(guest);
        while (FindNextMachine(hands, pizza) is { } next)
        {
            if (next == Oven)
            {
                TutorialActions.FreeHand(hands);
                await Actions.FillAsync(Actions.FindMachinePlacement(Oven)!, token);
            }
            await AskAsync(firstLine + Array.IndexOf(_machines, next), next, table, token);
        }
        await Actions.AskToServeAsync(Phrase(lastLine), guest, token);
    }

    /// <summary>Finds the machine that the waiter has to go to now. Null when he has the pizza.</summary>
    static EquipmentType? FindNextMachine(IAgentHands hands, ItemCode pizza)
    {
        if (Count(hands, pizza) > 0)
            return null;
        if (Count(hands, WithCheese) > 0)
            return Herbs;
        return Count(hands, Plain) + Count(hands, WithHerbs) > 0 ? Cheese : Oven;
    }
}
