using System.Threading;
using Engine;
using Game.Config;
using Game.Events;

namespace Game.Tutorial;

/// <summary>Explains the treasures: the player takes one lot after the other, and some cost nothing.</summary>
[Tutorial("endless-treasure-event", EventPresentationKind.EndlessTreasure)]
public sealed class EndlessTreasureEventTutorial : TutorialScenario
{
    const double SecondsToLook = 0.2;

    protected override TutorialStepProcessor StateProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var treasure = States.Current switch
        {
            EndlessTreasureState line => line.GetData(),
            EndlessTreasure_SnakeState snake => snake.GetData(),
            _ => null,
        };
        if (treasure == null)
            return;
        using var page = HoldPage();
        using (Actions.LockInput())
            await Wait.UnscaledSeconds(SecondsToLook, token);
        if (treasure.Tier == 0)
        {
            var button = await Actions.FindAsync(() => treasure.NextElement?.BuyButtonObject, "the first lot", token);
            await Actions.AskForTapAsync(Phrase(1), button, token);
        }
        await Actions.ShowPhraseAsync(Phrase(2), PhraseOptions.NoHighlight, token: token);
        Complete();
    }
}
