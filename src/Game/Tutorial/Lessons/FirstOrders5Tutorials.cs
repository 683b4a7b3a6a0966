using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Shows rice, which the waiter makes himself.</summary>
[LevelTutorial("rice-5", "5-2", LevelTutorialTrigger.Menu)]
public sealed class Rice5Tutorial() : FirstOrderTutorial(ItemCode.Food2, TableId)
{
    /// <summary>
    /// The table on the left, where all first guests of this restaurant sit: speeches at the bottom right and at the top leave it free.
    /// </summary>
    internal const string TableId = "7ebd1f02-b5de-5833-aed1-c334934599c3";

    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var cooker = Actions.FindMachinePlacement(EquipmentType.Food2Machine);
        await Actions.AskToFetchAsync(Phrase(1), cooker, ItemCode.Food2, token, lit: Actions.AtTable(guest));
        await Actions.AskToServeAsync(Phrase(2), guest, token);
    }
}

/// <summary>Shows that a guest who orders two gets them in one trip, for the waiter has two hands.</summary>
[LevelTutorial("candy-5", "5-8", LevelTutorialTrigger.Menu)]
public sealed class Candy5Tutorial() : FirstOrderTutorial(ItemCode.Food1, Rice5Tutorial.TableId)
{
    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var stand = Actions.FindMachinePlacement(EquipmentType.Food1Machine);
        var session = await TutorialActions.WaitForSessionAsync(token);
        var table = Actions.AtTable(guest);
        object?[] tableAndWaiter = [session.AgentManager.GetAgentView(AgentType.Waiter), table];
        await Actions.AskToFetchAsync(Phrase(1), stand, ItemCode.Food1, token, lit: table);
        await Actions.AskToFetchAsync(Phrase(2), stand, ItemCode.Food1, token, count: 2, lit: tableAndWaiter);
        await Actions.AskToServeAsync(Phrase(3), guest, token);
    }
}

/// <summary>Shows the hot towel, which comes before the meal.</summary>
[LevelTutorial("towel-5", "5-39", LevelTutorialTrigger.Menu)]
public sealed class Towel5Tutorial() : FirstOrderTutorial(ItemCode.PreDish, Rice5Tutorial.TableId)
{
    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var steamer = Actions.FindMachinePlacement(EquipmentType.PreDishMachine);
        await Actions.AskToFetchAsync(Phrase(1), steamer, ItemCode.PreDish, token, lit: Actions.AtTable(guest));
        await Actions.AskToServeAsync(Phrase(2), guest, token);
        await Actions.PauseForLookingAsync(1, token);   // at what the guest pays
        await Actions.ShowPhraseAsync(Phrase(3), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
    }
}
