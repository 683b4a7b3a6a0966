using System.Threading;
using Game.Config;
using Game.Events;

namespace Game.Tutorial;

/// <summary>Explains the like hunt: what guests leave behind fills a bar, and full bars bring prizes.</summary>
[Tutorial("collectable-event", EventPresentationKind.Collectable)]
public sealed class CollectableEventTutorial : TutorialScenario
{
    protected override TutorialStepProcessor StateProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        if (States.Current is not CollectableEventState)
            return;
        using var page = HoldPage();
        await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.NoHighlight, token: token);
        using (Actions.Highlight(await Actions.FindTaggedAsync("CollectableEventPresentationProgressBar", token)))
            await Actions.ShowPhraseAsync(Phrase(2), token: token);
        Complete();
    }
}
