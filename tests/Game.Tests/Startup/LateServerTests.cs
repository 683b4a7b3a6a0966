using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Ui;
using GameServer;
using Services.Network;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>The menu does not wait for a slow server, so its answers come while the player does something else.</summary>
public sealed class LateServerTests : ServerTest
{
    static ProgressModel Progress => CoreHub.Models.Get<ProgressModel>();

    static GameSessionContext Session => CoreHub.ContextManager.Get<GameSessionContext>();

    [Fact]
    public void A_configuration_that_comes_during_a_level_leaves_that_as_it_was()
    {
        StartServer(static document => document["levels"]![2]!["variants"]![0]!["duration"] = 7);
        Server!.Troubles.Add(new("/game", TroubleKind.Slow, 1000, Times: 1));
        HttpTransport.Patience = 5;   // the start gives up soon
        StartGame();
        StartLevel(3);
        var duration = Session.LevelConfig!.Duration;
        Server.Recover();
        PlayUntil(static () => Config.Hash == "new");
        GameLoop.Play(15);
        Assert.Equal((duration, false), (Session.LevelConfig!.Duration, Session.IsLevelCompleted));
        CoreHub.States.SwitchToMainMenu();
        WaitForMenu();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_was_offline_at_the_start_hears_from_the_server_in_a_later_menu()
    {
        StartServer(static document => document["levels"]![0]!["variants"]![0]!["duration"] = 77);
        Server!.Troubles.Add(new("/", TroubleKind.Drop));
        StartGame();
        Assert.NotEqual("new", Config.Hash);
        Server.Troubles.Clear();
        GameLoop.Play(5);   // a server that has just not answered is left alone for a while
        OpenMenuAnew();
        PlayUntil(() => Config.Hash == "new" && Server.Requests.Contains("/cloud/meta"));
    }

    static GameConfig Config => AppServicesHost.GameConfig.Value!;

    void OpenMenuAnew()
    {
        StartLevel(1);
        CoreHub.States.SwitchToMainMenu();
        WaitForMenu();
    }

    void StartLevel(int level)
    {
        if (level > 1)
            Progress.SetLevelCompleted(new(1, level - 1), true);
        CoreHub.States.Open<LevelState>(new LevelState.StartData(1, level));
        PlayUntil(static () => CoreHub.States is { Current: LevelState, IsBusy: false });
    }
}
