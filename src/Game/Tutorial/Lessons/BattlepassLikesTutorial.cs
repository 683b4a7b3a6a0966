using System.Threading;
using Engine;
using Game.Equipment;
using Game.Events;
using Game.Level;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>Shows in the level what a happy guest brings, and after the level what medals bring in the season menu.</summary>
[LevelTutorial("battlepass-likes", "1-9", LevelTutorialTrigger.Menu)]
public sealed class BattlepassLikesTutorial : TutorialScenario
{
    const float SecondsToSit = 1.5f, SecondsToLook = 0.5f, SecondsToCollect = 0.3f;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.UIAutoWindows];

    protected override TutorialStepProcessor StateProcessor => TeachInMenuAsync;

    protected override TutorialStepProcessor SessionProcessor => TeachInLevelAsync;

    static DialogPhraseKey OfLikes(int number) => new("likes", number);

    static DialogPhraseKey OfSeason(int number) => new("battlepass", number);

    async Task TeachInLevelAsync(CancellationToken token)
    {
        Actions.ShowPhrase(OfLikes(1), PhraseOptions.NoHighlight, token);
        var guest = await Actions.InviteAsync(token);
        var asking = Actions.WaitForEventAsync(static events => events.OnTableRequest, token);
        await Actions.AskForTapAsync(OfLikes(1), guest, token, pauseModelTime: true);   // once more, or the shade would cover it
        using (Actions.LockInput())
            await asking;   // the administrator goes to the desk first
        await Actions.AskForTapAsync(OfLikes(2), await FindFreeTableAsync(token), token, PhraseOptions.PauseGame, pauseModelTime: true);
        await Wait.Seconds(SecondsToSit, token);
        await Actions.SpeakOfAsync(OfLikes(3), guest, token);
        await Actions.PresentAsync(OfLikes(4), ContextedTags.FindFirst("LevelTarget"), token);
    }

    static async Task<TableViewPlacement> FindFreeTableAsync(CancellationToken token)
    {
        var tables = new List<TableViewPlacement>();
        (await TutorialActions.WaitForSessionAsync(token)).Tables?.GetTablesByOccupancy(tables, isOccupied: false);
        return tables.Count > 0 ? tables[0] : throw new LessonLostException("a free table");
    }

    async Task TeachInMenuAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (CurrentStep == 0)
            await ShowMedalsAsync(token);
        else if (CurrentStep == 1)
            await TeachSeasonAsync(token);
    }

    /// <summary>Shows how the medals of the last level fly to the season menu, and goes on there.</summary>
    async Task ShowMedalsAsync(CancellationToken token)
    {
        if (States.Current is not MainMenuState)
            return;
        var medals = CoreHub.Models.Get<BattlepassModel>().PendingMedals;
        if (medals.Value > 0)
        {
            using var noInput = Actions.LockInput();
            using var light = Actions.Highlight(ContextedTags.FindFirst("BattlepassWidget"));
            await Wait.Until(HaveMedalsArrived, token);
        }
        AdvanceStep();
        await TeachSeasonAsync(token);

        bool HaveMedalsArrived() =>
            medals.Value < 1 && !CoreHub.GameScheduler.IsScheduled(WindowPriority.MainMenuAddBattlepassMedals);
    }

    async Task TeachSeasonAsync(CancellationToken token)
    {
        if (States.Current is MainMenuState)
            await Actions.AskForTapAsync(OfSeason(1), "BattlepassWidget", token);
        else if (States.Current is BattlepassState)
            await TeachPrizesAsync(CoreHub.ContextManager.Get<UIBattlepassContext>(), token);
    }

    async Task TeachPrizesAsync(UIBattlepassContext menu, CancellationToken token)
    {
        using (Actions.LockInput())
        {
            await Wait.Until(() => menu.IsWindowReady, token);
            await Wait.UnscaledSeconds(SecondsToLook, token);
        }
        if (menu.Items[0] is { FreeRewardCollectState.Value: UIBattlepassContext.CollectStateEnum.Available } first)
        {
            using (Actions.Highlight(first.FreeRewardTransform.Value))
                await Actions.AskForTapAsync(OfSeason(2), first.FreeRewardGrabTransform.Value?.SceneObject, token);
            using (Actions.LockInput())
                await Wait.Seconds(SecondsToCollect, token);
            await Wait.While(static () => CoreHub.ContextManager.Get<UICompositeRewardContext>() is { IsActivated: true }, token);
        }
        await Actions.AskForTapAsync(OfSeason(3), "GoldenTicketButton", token);
        AdvanceStep();
    }
}
