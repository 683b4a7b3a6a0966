using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows the buffet, where guests help themselves and which the waiter keeps full.</summary>
[LevelTutorial("buffet-7", "7-10", LevelTutorialTrigger.Menu)]
public sealed class Buffet7Tutorial : TutorialScenario
{
    const float SecondsToLook = 0.6f;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.ClientsAutoSpawn];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var buffet = Actions.GetPlacement<BuffetViewPlacement>() ?? throw new LessonLostException("a buffet");
        Client guest;
        using (Actions.LockInput())
        {
            (guest, var order) = await TutorialActions.FindOrderAsync(ItemCode.Snack7, token);
            order.PatienceTimer?.SetInfinite();
        }
        object[] both = [guest, buffet];
        var machine = Actions.FindMachinePlacement(EquipmentType.Snack8Machine);
        await Actions.AskToFetchAsync(Phrase(1), machine, ItemCode.Snack8, token, lit: both);
        await Actions.AskToUseAsync(Phrase(2), both, ItemCode.Snack8, token);
        await Actions.PauseForLookingAsync(SecondsToLook, token);
        await Actions.ShowPhraseAsync(Phrase(3), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
        Complete();
    }
}
