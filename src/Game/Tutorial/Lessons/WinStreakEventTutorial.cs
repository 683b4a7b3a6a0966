using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Events;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>Shows that levels won in a row bring sweets, and sweets bring patience. The player has some in any case.</summary>
[Tutorial("win-streak-event", EventPresentationKind.WinStreak)]
public sealed class WinStreakEventTutorial : TutorialScenario
{
    protected override TutorialStepProcessor StateProcessor => TeachInBriefingAsync;

    protected override TutorialStepProcessor SessionProcessor => TeachInLevelAsync;

    async Task TeachInBriefingAsync(CancellationToken token)
    {
        if (States.Current is not BriefingState)
            return;
        if (CoreHub.Models.Get<CandyEventModel>() is { WinStreak.Value: < 1 } streak)
            streak.Begin();
        using (Actions.Highlight(await Actions.FindTaggedAsync("BriefingInfoPanel", token)))
            await Actions.ShowPhraseAsync(Phrase(1), token: token);
        await Actions.AskForTapAsync(Phrase(2), "LevelStartButton", token);
    }

    async Task TeachInLevelAsync(CancellationToken token)
    {
        var (guest, wish) = await Actions.WaitForWishBoundAsync<TableRequestWishStep>(token);
        using var held = Actions.HoldAdministrator();   // a guest whose table was tapped ahead would be gone before his sweet comes
        using (Actions.LockInput())
            await Wait.Until(() => wish is not { State: WishStep.WishState.Process, PatienceTimer.Phase: not PatiencePhase.Pink }, token);
        if (wish.State != WishStep.WishState.Process)
            throw new LessonLostException("a guest who gets a sweet");
        await ShowAsync(3, guest.View.WishView, token);
        var staff = await TutorialActions.WaitForSessionAsync(token);
        await ShowAsync(4, staff.AgentManager.GetAgentView(AgentType.Admin)?.CandyBubbleView, token);
        Complete();
    }

    async Task ShowAsync(int phrase, Component? bubble, CancellationToken token)
    {
        Actions.ShowHint(bubble);
        using (Actions.Highlight(bubble))
            await Actions.ShowPhraseAsync(Phrase(phrase), PhraseOptions.PauseGame, token: token);
    }
}
