using Game.Config;
using Game.Models;
using Game.World;
using Services.Network;
using Services.Storage;
using SVCore;
using Varnholt.AppModules.Settings.Application;

namespace Game.Background;

/// <summary>
/// The root of everything that works in the background as long as the game runs. The saves are there from the beginning; the
/// connection to the server and the configuration wait for <see cref="StartNetworkAsync"/>.
/// </summary>
public class GameRootNode : UpdateNode
{
    /// <summary>The name by which the server knows the game, the same on all systems: a player can go on at another computer.</summary>
    const string ApplicationName = "com.quenlade.lumo";

    public NetworkService Network { get; private set; } = null!;

    public StorageNode Storage { get; private set; } = null!;

    public ServerGameConfig ConfigService { get; private set; } = null!;

    public IRemoteValues RemoteValues { get; private set; } = null!;

    public VibrationService Vibration { get; private set; } = null!;

    /// <summary>False when <see cref="OnConstruct"/> has failed before its end.</summary>
    public bool HasServices => ConfigService != null;   // the last service that is made

    protected override void OnConstruct()
    {
        Network = new();
        AddNode(Network, activeSelf: false);
        Storage = new(Container, [typeof(GameRootNode).Assembly]);
        AddNode(Storage);
        var variables = new RemoteVariablesNode();
        AddNode(variables);
        RemoteValues = variables.Values;
        Vibration = new();
        AddNode(Vibration);
        AddNode(new GameFilesNode());
        ConfigService = new();
        Register(ConfigService).OnlyFor(typeof(BaseProcessor));
        AddNode(ConfigService, activeSelf: false);
    }

    /// <summary>Looks for the server and signs the player in. Without a connection it ends too, and the game goes on.</summary>
    public async Task StartNetworkAsync()
    {
        await Network.SetActiveAsync(true);
        var application = ApplicationSettings.Instance;
        var account = Storage.Get<AccountSettingsData>();
        var session = new NetworkSessionSettings(ApplicationName, application?.Version ?? "", application?.BuildNumber ?? 0, account);
        await Network.InitializeNetworkAsync(session.WithAutoLoginPolicy(SocialAutoLoginPolicy.NoAuth));
        await ConfigService.SetActiveAsync(true);
    }

    /// <summary>Tries the server once more, which may have been slow, or out of reach for a while.</summary>
    public void ReachServer()
    {
        Network.Connect();
        ConfigService.AskIfDue();
    }

    /// <inheritdoc cref="ServerGameConfig.UpdateConfig"/>
    public Task UpdateConfigAsync(StatusCallback? status = null, bool runNetworkChecksInBackground = false, Task? patience = null) =>
        ConfigService.UpdateConfig(status, runNetworkChecksInBackground, patience);
}
