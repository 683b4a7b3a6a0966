using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using Engine;
using Game.Background;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Ui;
using GameServer;
using Newtonsoft.Json.Linq;
using Services;
using Services.Network;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>Every start leads to the main menu, whatever the server says.</summary>
public sealed class StartTests : ServerTest
{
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

    /// <summary>A build may lack what the configuration of another one names.</summary>
    [Theory]
    [InlineData("Version")]
    [InlineData("ClientVersion")]
    public void A_configuration_that_another_build_has_kept_is_not_used(string mark)
    {
        StartServer(document => document["levels"]![0]!["variants"]![0]!["duration"] = 77);
        StartGame();
        Assert.True(DiskWriter.Finish(TimeSpan.FromMinutes(1)));
        var file = Path.Combine(DataFolders.Player, "config");
        JObject config;
        using (var packed = new GZipStream(new MemoryStream(InstallationCipher.Decrypt(File.ReadAllBytes(file))), CompressionMode.Decompress))
            config = JObject.Parse(new StreamReader(packed).ReadToEnd());
        config[mark] = (int)config[mark]! + 1;
        using var changed = new MemoryStream();
        using (var text = new StreamWriter(new GZipStream(changed, CompressionMode.Compress)))
            text.Write(config.ToString());
        File.WriteAllBytes(file, InstallationCipher.Encrypt(changed.ToArray()));

        NetworkSessionSettings.UsualServerAddress = "";
        OpenAgain();
        Assert.Equal(300, FirstLevel.Duration);
    }

    [Theory]
    [InlineData("outfit", null, "outfit")]
    [InlineData("protocol", 7, "protocol 7")]
    public void A_configuration_that_cannot_be_used_is_refused_and_the_former_one_stays(string part, int? value, string reason)
    {
        StartServer(document =>
        {
            document["levels"]![0]!["variants"]![0]!["duration"] = 77;
            document[part] = value;
        });
        StartGame();
        Assert.Equal(300, FirstLevel.Duration);
        Assert.False(File.Exists(Path.Combine(DataFolders.Player, "config")));
        Assert.Contains(Errors, error => error.Contains(reason));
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
        Server!.Troubles.Add(new(path, kind, amount));
        HttpTransport.Patience = 1;
        StartGame();
        Assert.Equal(300, FirstLevel.Duration);
    }

    [Fact]
    public void A_server_that_accepts_and_stays_silent_keeps_nobody_from_the_menu_for_longer_than_a_second()
    {
        var without = TimeStart();
        GameLoop.Reset();
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        NetworkSessionSettings.UsualServerAddress = $"http://{silent.LocalEndpoint}";
        Assert.InRange(TimeStart(), without, without + 1.1);

        double TimeStart()
        {
            var begin = Time.BootSeconds;
            StartGame();
            return Time.BootSeconds - begin;
        }
    }

    [Theory]
    [InlineData("/config"), InlineData("/identity"), InlineData("/game")]
    public void What_a_slow_server_says_arrives_while_the_menu_is_shown(string path)
    {
        StartServer(document => document["levels"]![0]!["variants"]![0]!["duration"] = 77);
        Server!.Troubles.Add(new(path, TroubleKind.Slow, 1.5, Times: 1));
        HttpTransport.Patience = 1;
        StartGame();
        PlayUntil(() => FirstLevel.Duration == 77 && Server.Requests.Contains("/cloud/meta"));
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
    }

    [Fact]
    public void After_a_failed_step_the_player_can_try_again_and_again()
    {
        var content = DataFolders.Content;
        var damaged = Directory.CreateDirectory(Path.Combine(Folder, "content", "built")).FullName;
        File.WriteAllText(Path.Combine(damaged, Path.GetFileName(BuiltInConfig.FileName)), "");
        DataFolders.Content = Path.Combine(Folder, "content");
        DataFolders.AddContent(content);
        try
        {
            GameProgram.StartWithoutLessons();
            for (var i = 0; i < 3; i++)
            {
                GameLoop.Play(2);
                Assert.IsType<CustomDialogState>(CoreHub.States.Current);
                Assert.False(CoreHub.LoadingScreen.IsActive);
                if (i < 2)
                    CoreHub.ContextManager.Get<UICustomDialogContext>().Close();
            }
        }
        finally
        {
            DataFolders.Content = content;
        }
        CoreHub.ContextManager.Get<UICustomDialogContext>().Close();
        WaitForMenu();
        Assert.Equal(1, CoreHub.Models.Get<PlayerModel>().LaunchCount);
    }

    [Fact]
    public void Without_its_services_the_game_does_not_begin_until_they_can_be_started()
    {
        var isDiskFull = true;
        AppServicesHost.MakeRoot = () => isDiskFull ? new FailingServices() : new GameRootNode();
        GameProgram.StartWithoutLessons();
        GameLoop.Play(2);
        Assert.IsType<CustomDialogState>(CoreHub.States.Current);
        isDiskFull = false;
        CoreHub.ContextManager.Get<UICustomDialogContext>().Close();
        WaitForMenu();
        Assert.Equal(1, CoreHub.Models.Get<PlayerModel>().LaunchCount);
    }

    [Fact]
    public void A_window_that_is_closed_in_the_middle_of_the_start_goes()
    {
        using var watch = new Timer(static _ => Environment.FailFast("The game does not end."), null, TimeSpan.FromMinutes(2), Timeout.InfiniteTimeSpan);
        for (var frames = 5; frames <= 10; frames++)
        {
            GameProgram.StartWithoutLessons();
            for (var i = 0; i < frames; i++)
                GameLoop.Tick(1 / 60.0);
            App.Quit();
            GameLoop.Reset();   // as the window does
        }
    }

    int Downloads() => Server!.Requests.Count(static path => path == "/game/gameconfig/6");

    sealed class FailingServices : GameRootNode
    {
        protected override void OnConstruct() => throw new IOException("There is no room left.");
    }
}
