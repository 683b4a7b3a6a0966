using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Teaches the first order that has to be fetched from a machine and brought to a table.</summary>
[LevelTutorial("waffles-1", "1-7", LevelTutorialTrigger.Level)]
public sealed class Waffles1Tutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var ordering = Actions.WaitForWishBoundAsync<OrderWishStep>(token);   // somebody may order while we talk
        var iron = Actions.FindMachinePlacement(EquipmentType.Food1Machine);
        await TutorialActions.WaitForViewAsync(iron, token);
        await Actions.PresentAsync(Phrase(1), iron, token);

        Client guest;
        using (Actions.LockInput())
        using (Actions.HurryGuests())
        {
            await Actions.FillAsync(iron!, token);
            (guest, _) = await ordering;
        }
        await Actions.SpeakOfAsync(Phrase(2), Actions.AtTable(guest), token);
        using (Actions.Highlight(Actions.AtTable(guest)))
            await Actions.AskForTapAsync(Phrase(3), iron, token, PhraseOptions.PauseGame, pauseModelTime: true);

        // Without a free hand the waiter could not take a waffle.
        if (await Actions.WaitForWaiterHandsAsync(token) is { } hands)
            TutorialActions.FreeHand(hands);
        await Actions.WaitForItemTakenAsync(ItemCode.Food1, token);
        await Actions.AskToServeAsync(Phrase(4), guest, token);
        await Actions.SpeakOfAsync(Phrase(5), Actions.AtTable(guest), token);
    }
}
