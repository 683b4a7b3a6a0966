using System.Linq;
using System.Text.Json;
using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Ui;
using Services;
using Services.Analytics;
using Services.Network;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>What the makers learn of the game, and what they can change in it.</summary>
public sealed class MeasuresTests : ServerTest
{
    static IRemoteValues Values => AppServicesHost.RemoteValues;

    [Theory]
    [InlineData(0, ConsentAnswer.Given)]
    [InlineData(1, ConsentAnswer.Refused)]
    public void The_player_is_asked_once_and_the_game_begins_with_every_answer(int answer, ConsentAnswer consent)
    {
        StartServer();
        GameProgram.StartWithoutLessons();
        PlayUntil(static () => CoreHub.Core is { States: not null } && CoreHub.States.IsCurrentAndIdle<CustomDialogState>());
        var answers = CoreHub.States.Get<CustomDialogState>().Data.Options;
        Assert.Equal(["YES", "NO", "READ MORE"], answers.Select(static option => option.Text));
        CoreHub.States.GoBack();
        answers[answer].Callback!();
        WaitForMenu();
        Assert.Equal(consent, UserConsent.Analytics);
        PlayUntil(() => Time.BootSeconds > 15 && (consent != ConsentAnswer.Given || Server!.Collected.Count > 0));
        Assert.Equal(consent == ConsentAnswer.Given, Server!.Collected.Count > 0);
        OpenAgain();
        Assert.Equal(consent, UserConsent.Analytics);
    }

    [Fact]
    public void Everything_that_happens_is_told_once_also_after_a_restart()
    {
        StartServer();
        UserConsent.Answer(true);
        StartGame();
        CoreHub.States.RestartGame();
        GameLoop.Play(0.5);
        WaitForMenu();
        Server!.CollectionStatus = 500;   // however long the level loads, what is told stays here
        TRKSDK.Events.Cleanup(TRKSDK.Events.GrabPendingEvents());

        var purse = CoreHub.Models.Get<CurrencyModel>();
        purse.SetBalance(CurrencyTypeEnum.Soft, 120, GenericOperationSource.Unknown);
        CoreHub.States.Open<LevelState>(new LevelState.StartData(1, 2));
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<LevelState>() && GameSessionContext.Running is { State: SessionState.Play });
        Log.Error("The soup is cold.");
        GameSessionContext.Running!.FinishLevel("test", LevelEndReason.DebugAction);
        GameLoop.Play(0.1);

        var told = TRKSDK.Events.GrabPendingEvents();
        Assert.Equal(["trk_level_start", "error_message", "trk_level_end", "balance"], told.Select(static one => one.Name));
        var balance = JsonDocument.Parse(told[^1].Parameters!).RootElement;
        Assert.Equal((2, 120, 1), (balance.GetProperty("linear_id").GetInt32(), balance.GetProperty("soft").GetInt32(), balance.GetProperty("session_number").GetInt32()));
    }

    [Fact]
    public void Values_from_afar_hold_at_once_and_at_the_next_start_and_nonsense_changes_nothing()
    {
        StartServer();
        Server!.Variables = """{ "EnhancementCurrency": "upgradepoints", "PlanOnStart": "Everything", "IngameCameraScale": 1e30, "WishBubblesVariant": 2 }""";
        StartGame();
        PlayUntil(static () => Values.WishBubblesVariant.Value == 2);
        Assert.Equal((EnhancementCurrency.UpgradePoints, MonetizationPlan.Free, 1f), (Values.EnhancementCurrency.Value, Values.PlanOnStart.Value, Values.IngameCameraScale.Value));
        Assert.Equal(2, Errors.Count(static error => error.Contains("remote variable")));
        GameLoop.Play(1);   // until it is saved

        NetworkSessionSettings.UsualServerAddress = "";
        OpenAgain();
        Assert.Equal((EnhancementCurrency.UpgradePoints, 2), (Values.EnhancementCurrency.Value, Values.WishBubblesVariant.Value));
    }
}
