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
    /// <summary>The server knows the game by it on every kind of computer, so that a player can go on at another one.</summary>
    const string ApplicationName = "com.quenlade.lumo";

    public NetworkService Network { get; private set; } = null!;

    public StorageNode Storage { get; private set; } = null!;

    public ServerGameConfig ConfigService { get; private set; } = null!;

    public IRemoteValues RemoteValues { get; private set; } = null!;

    public VibrationService Vibration { get; private set; } = null!;

    /// <summary>False when making them failed on the way.</summary>
    public bool HasServices => ConfigService != null;   // the last one

    protected override void OnConstruct()
    {
        AddNode(Network = new(), activeSelf: false);
        AddNode(Storage = new(Container, [typeof(GameRootNode).Assembly]));
        var variables = new RemoteVariablesNode();
        AddNode(variables);
        RemoteValues = variables.Values;
        AddNode(Vibration = new());
        Register(ConfigService = new()).OnlyFor(typeof(BaseProcessor));
        AddNode(ConfigService, activeSelf: false);
    }

    /// <summary>Looks for the server and signs the player in. Without a connection it ends as well, and the game goes on with what it has.</summary>
    public async Task StartNetworkAsync()
    {
        await Network.SetActiveAsync(true);
        var application = ApplicationSettings.Instance;
        await Network.InitializeNetworkAsync(new NetworkSessionSettings(ApplicationName, application?.Version ?? "", application?.BuildNumber ?? 0, Storage.Get<AccountSettingsData>())
            .WithAutoLoginPolicy(SocialAutoLoginPolicy.NoAuth));
        await ConfigService.SetActiveAsync(true);
    }

    /// <summary>A server that has not answered may only have been slow, or out of reach for a while.</summary>
    public void ReachServer()
    {
        Network.Connect();
        ConfigService.AskIfDue();
    }

    /// <inheritdoc cref="ServerGameConfig.UpdateConfig"/>
    public Task UpdateConfigAsync(StatusCallback? status = null, bool runNetworkChecksInBackground = false, Task? patience = null) =>
        ConfigService.UpdateConfig(status, runNetworkChecksInBackground, patience);
}
