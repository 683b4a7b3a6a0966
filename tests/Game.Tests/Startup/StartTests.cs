using System.IO;
using System.Linq;
using System.Threading;
using Engine;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Ui;
using GameServer;
using Newtonsoft.Json.Linq;
using Services.Network;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>Every start leads to the main menu, whatever the server says.</summary>
public sealed class StartTests : GameTest, IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;
    GameServerHost? _server;

    static GameConfig Config => AppServicesHost.GameConfig.Value!;

    static LevelJConfig FirstLevel => Config.GameProfile.LevelsJDB.DB[0];

    [Fact]
    public void A_newer_configuration_comes_from_the_server_and_stays_when_it_is_gone()
    {
        StartServer(document => document["levels"]![0]!["variants"]![0]!["duration"] = 77);
        StartGame();
        Assert.Equal((77, "new"), (FirstLevel.Duration, Config.Hash));
        Assert.Equal(1, Downloads());
        Assert.Empty(Errors);
        OpenAgain();
        Assert.Equal((77, 1), (FirstLevel.Duration, Downloads()));
        NetworkSessionSettings.UsualServerAddress = "";
        OpenAgain();
        Assert.Equal(77, FirstLevel.Duration);

        File.WriteAllBytes(Path.Combine(DataFolders.Player, "config"), [1, 2, 3]);
        OpenAgain();
        Assert.Equal(300, FirstLevel.Duration);
    }

    [Fact]
    public void A_configuration_with_mistakes_is_refused_and_the_former_one_stays()
    {
        StartServer(static document => document.Remove("outfit"));
        StartGame();
        Assert.Equal(300, FirstLevel.Duration);
        Assert.False(File.Exists(Path.Combine(DataFolders.Player, "config")));
        Assert.Contains(Errors, static error => error.Contains("outfit"));
    }

    [Theory]
    [InlineData("/config", TroubleKind.Fail, 500)]
    [InlineData("/config", TroubleKind.Slow, 100)]
    [InlineData("/identity", TroubleKind.Drop, 0)]
    [InlineData("/game", TroubleKind.Slow, 100)]
    [InlineData("/game", TroubleKind.Nonsense, 0)]
    public void A_server_in_trouble_does_not_keep_the_player_out(string path, TroubleKind kind, double amount)
    {
        StartServer();
        _server!.Troubles.Add(new(path, kind, amount));
        StartGame();
        Assert.Equal(300, FirstLevel.Duration);
    }

    [Fact]
    public void After_a_failed_step_the_player_can_try_again()
    {
        var builtIn = DataFolders.ContentFile(BuiltInConfig.FileName);
        File.Move(builtIn, builtIn + ".away");
        try
        {
            GameProgram.Start();
            GameLoop.Play(2);
            Assert.IsType<CustomDialogState>(CoreHub.States.Current);
            Assert.False(CoreHub.LoadingScreen.IsActive);
        }
        finally
        {
            File.Move(builtIn + ".away", builtIn);
        }
        CoreHub.ContextManager.Get<UICustomDialogContext>().Close();
        WaitForMenu();
        Assert.Equal(1, CoreHub.Models.Get<PlayerModel>().LaunchCount);
    }

    public void Dispose()
    {
        NetworkSessionSettings.UsualServerAddress = "";
        if (_server != null)
            Task.Run(async () => await _server.DisposeAsync()).Wait();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>With another configuration than the game has.</summary>
    void StartServer(Action<JObject>? change = null)
    {
        var document = JObject.Parse(File.ReadAllText(DataFolders.ContentFile("built/document.json")));
        document["hash"] = "new";
        change?.Invoke(document);
        File.WriteAllText(Path.Combine(_folder, "gameconfig-6.json"), document.ToString());
        _server = Task.Run(() => GameServerHost.StartAsync(folder: _folder)).Result;
        NetworkSessionSettings.UsualServerAddress = _server.Address;
    }

    int Downloads() => _server!.Requests.Count(static path => path == "/game/gameconfig/6");

    static void StartGame()
    {
        GameProgram.Start();
        WaitForMenu();
    }

    static void OpenAgain()
    {
        GameLoop.Reset();
        StartGame();
    }

    /// <summary>The server needs real time.</summary>
    static void WaitForMenu()
    {
        for (var frames = 0; CoreHub.Core == null || CoreHub.States?.Current is null or StartState or CustomDialogState || CoreHub.States.IsBusy; frames++)
        {
            Assert.True(frames < 60 * 60, "No menu came within a minute of the game's time.");
            GameLoop.Tick(1 / 60.0);
            Thread.Sleep(1);
        }
    }
}
