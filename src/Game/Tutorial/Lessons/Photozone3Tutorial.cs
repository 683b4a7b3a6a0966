using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Guests who want a picture go to the photo zone themselves; they only have to be sent there.</summary>
[LevelTutorial("photozone-3", "3-41", LevelTutorialTrigger.Level)]
public sealed class Photozone3Tutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var ordering = Actions.WaitForOrderAsync(ItemCode.Snack9, token);   // somebody may order while we talk
        var zone = Actions.GetPlacement<VendingViewPlacement>();
        await TutorialActions.WaitForViewAsync(zone, token);
        Actions.ShowHint(zone);
        using (Actions.Highlight(zone))
            await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.PauseGame, token: token);

        var (guest, order) = await ordering;
        order.PatienceTimer?.SetInfinite();
        using var sending = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            Actions.ShowPhrase(Phrase(2), PhraseOptions.PauseGame, sending.Token);
            await await Task.WhenAny(Ask(guest), Ask(zone!));
        }
        finally
        {
            sending.Cancel();
        }

        Task Ask(object target) => Actions.HighlightAndWaitClickAsync(target, sending.Token, dark: true, finger: true, pauseModelTime: true);
    }
}
