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
            (guest, _) = await ordering;
        await Actions.SpeakOfAsync(Phrase(2), Actions.AtTable(guest), token);
        await Actions.AskToFetchAsync(Phrase(3), iron, ItemCode.Food1, token, lit: Actions.AtTable(guest), keepsItems: true);
        await Actions.AskToServeAsync(Phrase(4), guest, token);
        await Actions.PauseForLookingAsync(1, token);   // at what the guest pays
        await Actions.SpeakOfAsync(Phrase(5), Actions.AtTable(guest), token);
    }
}
