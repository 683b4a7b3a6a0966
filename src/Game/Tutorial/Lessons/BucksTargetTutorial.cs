using System.Threading;
using Engine;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Explains the first level that asks for money rather than for guests.</summary>
[LevelTutorial("bucks", "1-12", LevelTutorialTrigger.Level)]
public sealed class BucksTargetTutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        Actions.ShowPhrase(Phrase(1), PhraseOptions.NoHighlight, token);
        var guest = await Actions.InviteAsync(token);
        await Actions.AskForTapAsync(Phrase(1), guest, token, pauseModelTime: true);   // once more, or the shade would cover it
        var table = Actions.GetPlacement<TableViewPlacement>();
        await Actions.AskForTapAsync(Phrase(2), table, token, PhraseOptions.PauseGame, pauseModelTime: true);
        await Wait.Seconds(0.1f, token);
        await Actions.PresentAsync(Phrase(3), ContextedTags.FindFirst("LevelTarget"), token);
    }
}
