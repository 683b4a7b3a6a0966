using System.Threading;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

/// <summary>One guest wants cheese on his pizza, and the next one everything. What the waiter has in his hands already need not be made again.</summary>
[LevelTutorial("cheese-3", "3-21", LevelTutorialTrigger.Level)]
public sealed class Cheese3Tutorial : PizzaTutorial
{
    protected override async Task TeachAsync(CancellationToken token)
    {
        using var patience = Actions.HoldPatience();
        using var alone = GameFeatures.Lock(this, GameFeature.ClientsAutoSpawn);
        await TeachOrderAsync(WithCheese, firstLine: 1, lastLine: 3, token);
        (await TutorialActions.WaitForSessionAsync(token)).ForceSpawnClient();
        await TeachOrderAsync(WithEverything, firstLine: 4, lastLine: 7, token);
    }

    /// <summary>The lines speak of the oven, the cheese, the herbs where they are needed, and at last of the guest.</summary>
    async Task TeachOrderAsync(ItemCode pizza, int firstLine, int lastLine, CancellationToken token)
    {
        var (guest, _) = await TutorialActions.FindOrderAsync(pizza, token);
        var (session, hands) = (await TutorialActions.WaitForSessionAsync(token), await Actions.NeedWaiterHandsAsync(token));
        session.AgentManager.ClearQueue(AgentType.Waiter);
        await LetWaiterFinishAsync(token);

        object[] table = Actions.GetPlacement<TableViewPlacement>(TutorialActions.ClientTableId(guest)) is { } seat ? [guest, seat] : [guest];
        while (FindNextMachine(hands, pizza) is { } next)
        {
            if (next == Oven)
            {
                TutorialActions.FreeHand(hands);
                await Actions.FillAsync(Actions.FindMachinePlacement(Oven)!, token);
            }
            await AskAsync(firstLine + (next == Oven ? 0 : next == Cheese ? 1 : 2), next, table, token);
        }
        await Actions.AskToServeAsync(Phrase(lastLine), guest, token);
    }

    /// <summary>None when the waiter has the pizza.</summary>
    static EquipmentType? FindNextMachine(IAgentHands hands, ItemCode pizza) =>
        Count(hands, pizza) > 0 ? null
        : Count(hands, WithCheese) > 0 ? Herbs
        : Count(hands, Plain) + Count(hands, WithHerbs) > 0 ? Cheese
        : Oven;
}
