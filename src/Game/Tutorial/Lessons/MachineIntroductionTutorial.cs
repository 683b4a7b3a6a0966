using System.Threading;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Presents what the restaurant has just got, and leaves the player to it: one line, one tap.</summary>
public abstract class MachineIntroductionTutorial(EquipmentType machine) : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    /// <summary>Finds what the lesson presents. Lessons about other equipment than machines look for it in their own way.</summary>
    protected virtual BaseViewPlacement? FindEquipment() => Actions.FindMachinePlacement(machine);

    async Task TeachAsync(CancellationToken token)
    {
        var equipment = FindEquipment();
        await TutorialActions.WaitForViewAsync(equipment, token);
        await Actions.PresentAsync(Phrase(1), equipment, token);
    }
}
