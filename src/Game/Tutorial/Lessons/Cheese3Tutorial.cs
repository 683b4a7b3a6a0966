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
        var hands = await Actions.NeedWaiterHandsAsync(token);
        await Actions.LetWaiterFinishAsync(token);

        var table = Actions.AtTable(guest);
        while (TutorialActions.Count(hands, pizza) == 0)
        {
            var (machine, made) = FindNextStep(hands);
            var line = Phrase(firstLine + Array.IndexOf(_machines, machine));
            await Actions.AskToFetchAsync(line, Actions.FindMachinePlacement(machine), made, token, lit: table);
        }
        await Actions.AskToServeAsync(Phrase(lastLine), guest, token);
    }

    /// <summary>Finds the machine that the waiter has to go to now, and what he has then.</summary>
    static (EquipmentType Machine, ItemCode Made) FindNextStep(IAgentHands hands)
    {
        if (TutorialActions.Count(hands, WithCheese) > 0)
            return (Herbs, WithEverything);
        if (TutorialActions.Count(hands, WithHerbs) > 0)
            return (Cheese, WithEverything);
        return TutorialActions.Count(hands, Plain) > 0 ? (Cheese, WithCheese) : (Oven, Plain);
    }
}
