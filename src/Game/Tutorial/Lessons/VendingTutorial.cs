using System.Linq;
using System.Threading;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>
/// Presents a machine that guests use by themselves on their way out. The player only has to send them there, by a tap on the guest or on
/// the machine.
/// </summary>
/// <param name="wishes">What guests want from the machine.</param>
public abstract class VendingTutorial(params ItemCode[] wishes) : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var ordering = Task.WhenAny(wishes.Select(wish => Actions.WaitForOrderAsync(wish, token)));   // somebody may order while we talk
        var machine = Actions.GetPlacement<VendingViewPlacement>();
        await TutorialActions.WaitForViewAsync(machine, token);
        await Actions.PresentAsync(Phrase(1), machine, token);

        var (guest, order) = await await ordering;
        order.PatienceTimer?.SetInfinite();
        await Actions.AskForTapAsync(Phrase(2), new object[] { machine!, guest }, token, PhraseOptions.PauseGame, pauseModelTime: true);
    }
}

[LevelTutorial("vending-2", "2-35", LevelTutorialTrigger.Level)]
public sealed class Vending2Tutorial() : VendingTutorial(ItemCode.Snack9);

[LevelTutorial("photozone-3", "3-41", LevelTutorialTrigger.Level)]
public sealed class Photozone3Tutorial() : VendingTutorial(ItemCode.Snack9);
