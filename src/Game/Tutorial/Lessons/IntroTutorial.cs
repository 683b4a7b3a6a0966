using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Ui;

namespace Game.Tutorial;

/// <summary>
/// Takes a new player from the menu straight into his first level, and through the whole visit of one guest: a table, the bill, and a clean
/// table for the next one. Then the others come.
/// </summary>
[LevelTutorial("intro", "1-1", LevelTutorialTrigger.Menu)]
public sealed class IntroTutorial : TutorialScenario
{
    const float Hurry = 1.6f;   // nobody wants to wait for guests who walk

    protected override GameFeature[] LockedFeatures =>
    [
        GameFeature.LevelIntroMessage, GameFeature.LevelPause, GameFeature.LevelQuitButton, GameFeature.LevelFailedQuitButton,
        GameFeature.GameSessionFiniteTimers, GameFeature.GameSessionSecondChance, GameFeature.ClientsAutoSpawn,
        GameFeature.WaiterCanTakeItems, GameFeature.UIAutoWindows,
    ];

    protected override TutorialStepProcessor StateProcessor => EnterLevelAsync;

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    Task EnterLevelAsync(CancellationToken token)
    {
        if (States.Current is MainMenuState && !Premieres.TryShow(CutsceneTypeEnum.Intro, EnterLevel))
            EnterLevel();
        return Task.CompletedTask;
    }

    void EnterLevel()
    {
        States.Open<LevelState>(new LevelState.StartData(LevelId.First));
    }

    async Task TeachAsync(CancellationToken token)
    {
        GameFeatures.Lock(this, GameFeature.ClientsAutoSpawn, GameFeature.WaiterCanTakeItems);   // again, in a second try
        _ = Actions.HoldPatience();   // for the whole level
        await ServeAsync(token);
        await CleanAsync(token);
    }

    async Task ServeAsync(CancellationToken token)
    {
        await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
        var guest = await Actions.InviteAsync(token);
        await Actions.AskForTapAsync(Phrase(2), guest, token, PhraseOptions.PauseGame, pauseModelTime: true);

        var seated = Actions.WaitForWishBoundAsync<TableIdleWishStep>(token);
        await Actions.AskForTapAsync(Phrase(3), Actions.GetPlacement<TableViewPlacement>(), token, PhraseOptions.PauseGame);
        using (Actions.LockInput())
        {
            using (Actions.SetClientTimeScale(guest, Hurry))
                await seated;
            await Wait.UnscaledSeconds(2, token);
            await TutorialActions.SkipToWishAsync<ReceptionWishStep>(guest, token);
        }
        await TakeMoneyAsync(guest, token);
        await Actions.PauseForLookingAsync(1, token);
    }

    async Task TakeMoneyAsync(Client guest, CancellationToken token)
    {
        using var light = Actions.Highlight(guest);
        var paying = Actions.WaitForWishBoundAsync<ReceptionPayWish>(token);
        using (Actions.SetClientTimeScale(guest, Hurry))
            await Actions.SayUntilAsync(Phrase(4), paying, token);
        await Actions.AskForTapAsync(Phrase(5), guest, token, pauseModelTime: true);
    }

    async Task CleanAsync(CancellationToken token)
    {
        var session = await TutorialActions.WaitForSessionAsync(token);
        session.ResetAgentsOperations();
        using (Actions.Highlight(session.AgentManager.GetAgentView(AgentType.Waiter)))
            await Actions.ShowPhraseAsync(Phrase(6), PhraseOptions.PauseGame, token: token);
        GameFeatures.Unlock(this, GameFeature.WaiterCanTakeItems);
        var table = Actions.GetPlacement<TableViewPlacement>();
        var cart = Actions.FindMachinePlacement(EquipmentType.CleanerStorage);
        await Actions.AskToFetchAsync(Phrase(7), cart, ItemCode.Cleaner, token, lit: table);

        if (table != null)
        {
            await Actions.AskToUseAsync(Phrase(8), table, ItemCode.Cleaner, token);
            using (Actions.LockInput())
                await TutorialActions.WaitForTableAsync(table.Id, [CleanState.Clean], token);
        }
        await Actions.SpeakOfAsync(Phrase(9), table, token);
        await Actions.PauseForLookingAsync(1, token);
        await Actions.ShowPhraseAsync(Phrase(10), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
        var comingGuests = ContextedTags.FindFirst("EstimatedClients");
        await Actions.PresentAsync(Phrase(11), comingGuests, token);
        await Actions.SpeakOfAsync(Phrase(12), comingGuests, token);
        _ = Actions.HurryGuests();   // there is one table, and nobody orders anything
        Disposables.Add(GameplayEvents.OnClientSpawned.AddListener(static coming => coming.Client.SetTimeScale(Hurry)));
        GameFeatures.Unlock(this, GameFeature.ClientsAutoSpawn);
        session.ForceSpawnClient();
    }
}
