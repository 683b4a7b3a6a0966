using System.Threading;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Presents the washroom, and comes back to it when guests have left it dirty.</summary>
[LevelTutorial("toilet-4", "4-31", LevelTutorialTrigger.Level)]
public sealed class Toilet4Tutorial : TutorialScenario
{
    const float SecondsToLook = 0.5f;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var place = Actions.GetPlacement<ToiletViewPlacement>();
        await TutorialActions.WaitForViewAsync(place, token);
        await Actions.PresentAsync(Phrase(1), place, token);

        var toilet = (await TutorialActions.WaitForSessionAsync(token)).Toilet ?? throw new LessonLostException("a washroom");
        await Wait.Until(() => toilet is { IsDirty: true, IsBusy: false }, token);
        await Actions.PauseForLookingAsync(SecondsToLook, token);
        await CleanAsync(toilet, place!, token);
        await Actions.SpeakOfAsync(Phrase(4), place, token);
        Complete();
    }

    async Task CleanAsync(IToiletStation toilet, ToiletViewPlacement place, CancellationToken token)
    {
        var hands = await Actions.NeedWaiterHandsAsync(token);
        var cart = Actions.FindMachinePlacement(EquipmentType.CleanerStorage);
        var count = hands.Contains(ItemCode.Cleaner) ? 2 : 1;
        await Actions.AskToFetchAsync(Phrase(2), cart, ItemCode.Cleaner, token, count, lit: place);
        await Actions.AskToUseAsync(Phrase(3), place, ItemCode.Cleaner, token);
        using (Actions.LockInput())
            await Wait.While(() => toilet.IsCleaning, token);
    }
}
