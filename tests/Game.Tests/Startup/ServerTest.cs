using System.IO;
using Engine;
using Game.Startup;
using Game.Ui;
using GameServer;
using Newtonsoft.Json.Linq;
using Services;
using Services.Network;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>The whole game beside a server on this machine.</summary>
public abstract class ServerTest : GameTest, IDisposable
{
    protected readonly string Folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    protected GameServerHost? Server { get; private set; }

    public void Dispose()
    {
        (NetworkSessionSettings.UsualServerAddress, HttpTransport.Patience) = ("", 1);
        if (Server is { } server)
            Task.Run(async () => await server.DisposeAsync()).Wait();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Starts a server that has another configuration than the game.</summary>
    protected void StartServer(Action<JObject>? change = null)
    {
        var document = JObject.Parse(File.ReadAllText(DataFolders.ContentFile("built/document.json")));
        document["hash"] = "new";
        change?.Invoke(document);
        File.WriteAllText(Path.Combine(Folder, "gameconfig-6.json"), document.ToString());
        Server = Task.Run(() => GameServerHost.StartAsync(folder: Folder)).Result;
        HttpTransport.Patience = 100;   // the game's seconds pass much faster than the server's
        NetworkSessionSettings.UsualServerAddress = Server.Address;
    }

    protected void StartGame()
    {
        BeginGame();
        WaitForMenu();
    }

    protected static void BeginGame()
    {
        if (UserConsent.Analytics == ConsentAnswer.None)
            UserConsent.Answer(false);   // or the game would ask first
        GameProgram.StartWithoutLessons();
    }

    /// <summary>The player closes the game and opens it again.</summary>
    protected void OpenAgain()
    {
        GameLoop.Reset();
        StartGame();
    }

    protected void WaitForMenu() => PlayUntil(static () => CoreHub.Core is { States: { IsBusy: false, Current: not (null or StartState or CustomDialogState) } });

    protected T WaitFor<T>(Task<T> task)
    {
        PlayUntil(() => task.IsCompleted);
        return task.Result;
    }
}
