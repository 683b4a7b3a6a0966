using System.Linq;
using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows two guests who come together: they want one table with a chair for each.</summary>
[LevelTutorial("client-pairs", "2-21", LevelTutorialTrigger.Level)]
public sealed class ClientPairsTutorial : TutorialScenario
{
    const int Pair = 2;
    const double SecondsToSettle = 0.5;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var leader = await FindLeaderAsync(token);
        await SettleAsync(token);
        if (!WaitsForTable(leader))
            return;
        var session = await TutorialActions.WaitForSessionAsync(token);
        using (Actions.Highlight(WhoIsMeant(session, leader)))
            await Actions.AskForTapAsync(Phrase(1), leader, token, pauseModelTime: true);
        await SettleAsync(token);
        if (WaitsForTable(leader))
            await ChooseTableAsync(session, token);
    }

    /// <summary>False when a quick player has tapped a table for the two before they stood at the desk.</summary>
    static bool WaitsForTable(Client leader) => leader.CurrentWish is TableRequestWishStep;

    async Task<Client> FindLeaderAsync(CancellationToken token)
    {
        while (true)
            if ((await Actions.WaitForWishBoundAsync<TableRequestWishStep>(token)).Client is { Group.Count: >= Pair } client)
                return client;
    }

    /// <summary>Finds what to light beside the first guest of the two: the desk with who works there, and the other guest.</summary>
    object[] WhoIsMeant(GameSessionContext session, Client leader)
    {
        var meant = new List<object>();
        if (session.AgentManager.GetAgentView(AgentType.Admin) is { } administrator)
            meant.Add(administrator);
        meant.AddRange(Actions.Restaurant.View?.GetReceptionDecor() ?? []);
        meant.AddRange(Actions.GetPlacements<ReceptionViewPlacement>());
        if (session.Clients!.TryGetClient(leader.Group!.MemberIds[^1], out var partner))
            meant.Add(partner);
        return [.. meant];
    }

    async Task SettleAsync(CancellationToken token)
    {
        using var input = Actions.LockInput();
        await Wait.UnscaledSeconds(SecondsToSettle, token);
    }

    /// <summary>Lets the player tap any table that is large enough.</summary>
    async Task ChooseTableAsync(GameSessionContext session, CancellationToken token)
    {
        var tables = new List<TableViewPlacement>();
        session.Tables?.GetTablesWithCapacity(tables, Pair);
        if (tables.Count == 0)
            return;
        using var choosing = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            Actions.ShowPhrase(Phrase(2), PhraseOptions.PauseGame, choosing.Token);
            await await Task.WhenAny(tables.Select(AskForAsync));
        }
        finally
        {
            choosing.Cancel();
        }

        Task AskForAsync(TableViewPlacement table) =>
            Actions.HighlightAndWaitClickAsync(table, choosing.Token, dark: true, pauseModelTime: true);
    }
}
