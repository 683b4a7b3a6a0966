using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

/// <summary>Guests help themselves at the buffet, and the waiter keeps it full.</summary>
[LevelTutorial("buffet-7", "7-10", LevelTutorialTrigger.Menu)]
public sealed class Buffet7Tutorial : TutorialScenario
{
    const float SecondsToLook = 0.6f;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.ClientsAutoSpawn];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var buffet = Actions.GetPlacement<BuffetViewPlacement>() ?? throw new LessonLostException("a buffet");
        Clients.Client guest;
        using (Actions.LockInput())
        {
            (guest, var order) = await TutorialActions.FindOrderAsync(ItemCode.Snack7, token);
            order.PatienceTimer?.SetInfinite();
        }
        await Actions.AskToFetchAsync(Phrase(1), Actions.FindMachinePlacement(EquipmentType.Snack8Machine), ItemCode.Snack8, token, lit: new object[] { guest, buffet });

        var hands = await Actions.NeedWaiterHandsAsync(token);
        await Actions.AskUntilAsync(Phrase(2), new object[] { guest, buffet }, () => !hands.Contains(ItemCode.Snack8), token);
        await Actions.PauseForLookingAsync(SecondsToLook, token);
        await Actions.ShowPhraseAsync(Phrase(3), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
        Complete();
    }
}
