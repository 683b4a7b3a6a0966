using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Shows a dish that one machine begins and another one finishes: the player has it fetched, finished and served.</summary>
/// <param name="dish"><inheritdoc cref="FirstOrderTutorial" path="/param[@name='dish']"/></param>
/// <param name="tableId"><inheritdoc cref="FirstOrderTutorial" path="/param[@name='tableId']"/></param>
public abstract class TwoMachineOrderTutorial(EquipmentType first, EquipmentType second, ItemCode dish, string? tableId = null)
    : FirstOrderTutorial(dish, tableId)
{
    protected override async Task PrepareAsync(CancellationToken token)
    {
        await TutorialActions.WaitForViewAsync(Actions.FindMachinePlacement(first), token);
        await TutorialActions.WaitForViewAsync(Actions.FindMachinePlacement(second), token);
    }

    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var begins = Actions.FindMachinePlacement(first)!;
        await Actions.AskToFetchAsync(Phrase(1), begins, begins.ProductCode, token, lit: Actions.AtTable(guest));
        await Actions.AskToFetchAsync(Phrase(2), Actions.FindMachinePlacement(second), Dish, token);
        await Actions.AskToServeAsync(Phrase(3), guest, token);
    }
}
