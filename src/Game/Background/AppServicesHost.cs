using System.Threading;
using Engine;
using Game.Config;
using Game.Level;
using Game.World;
using Services.Network;
using Services.Storage;
using SVCore;

namespace Game.Background;

/// <summary>
/// The way to what works in the background as long as the game runs: saves, the connection to the server, the configuration.
/// The services begin with the first <see cref="StartAsync"/> and end with the program, even when the game restarts in between.
/// </summary>
public static class AppServicesHost
{
    static readonly RemoteVariables _usualValues = new();
    static readonly ReactiveValue<GameConfig?> _noConfig = new();
    static CancellationTokenSource _hostCancellation = new();
    static Task? _activation;

    static AppServicesHost() => GameLoop.OnReset(static () =>
    {
        End();
        _hostCancellation = new();
        _activation = null;
        MakeRoot = static () => new();
    });

    /// <summary>The root of all services. There is none before the start.</summary>
    public static GameRootNode? Root { get; private set; }

    public static NetworkService Network => Services.Network;

    public static IStorageService Storage => Services.Storage;

    /// <summary>Values that the server can change. A room that is shown without the game uses the ones that ship with it.</summary>
    public static IRemoteValues RemoteValues => Root?.RemoteValues ?? _usualValues;

    public static VibrationService? Vibration => Root?.Vibration;

    /// <summary>The configuration of the game; null before the first <see cref="UpdateConfigAsync"/>.</summary>
    public static IReadOnlyReactiveValue<GameConfig?> GameConfig => Root?.ConfigService.GameConfig ?? _noConfig;

    static GameRootNode Services => Root ?? throw new InvalidOperationException("The game's services have not been started.");

    /// <summary>Makes the root of all services. Tests can set another way, which holds until the game is reset.</summary>
    public static Func<GameRootNode> MakeRoot { get; set; } = static () => new();

    /// <summary>
    /// Starts the services. Later calls wait for the first one. A single service that fails is logged, and the others go on without it.
    /// When no service can be started, the call fails, and the next one begins anew.
    /// </summary>
    public static async Task StartAsync()
    {
        _activation ??= ActivateAsync();
        var activation = _activation;
        try
        {
            await activation;
        }
        catch (OperationCanceledException)
        {
            // The player closes the game.
        }
        catch
        {
            if (_activation == activation)
                _activation = null;
            throw;
        }
    }

    static async Task ActivateAsync()
    {
        App.QuitRequested += AgreeToQuit;
        App.Quitting += End;
        try
        {
            Root = MakeRoot();
            await NodeLifecycle.RunAsync(Root, _hostCancellation.Token);
            if (!Root.HasServices)
                throw new InvalidOperationException("The game's services could not be made.");
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            App.QuitRequested -= AgreeToQuit;
            App.Quitting -= End;
            End();
            throw;
        }
    }

    /// <inheritdoc cref="GameRootNode.StartNetworkAsync"/>
    public static Task StartNetworkAsync() => Services.StartNetworkAsync();

    /// <inheritdoc cref="GameRootNode.ReachServer"/>
    public static void ReachServer() => Services.ReachServer();

    /// <inheritdoc cref="ServerGameConfig.UpdateConfig"/>
    public static async Task UpdateConfigAsync(
        StatusCallback? status = null, bool runNetworkChecksInBackground = false, Task? patience = null)
    {
        await StartAsync();
        await Services.UpdateConfigAsync(status, runNetworkChecksInBackground, patience);
    }

    /// <summary>Starts the storage anew. It then reads every record from the disk again, because another save lies there.</summary>
    public static async Task StartStorageAsync()
    {
        await Services.Storage.SetActiveAsync(false);
        await Services.Storage.SetActiveAsync(true);
        await Storage.InitializeAsync();
    }

    /// <summary>
    /// Loads the save that has taken the place of the present one on the disk. The game has to restart with it. Nothing may stop this
    /// half-way, so it takes no token.
    /// </summary>
    public static async Task LoadOtherSaveAsync()
    {
        if (CoreHub.ContextManager.Contains<GameSessionContext>())
            CoreHub.ContextManager.Get<GameSessionContext>().StopSession();
        CoreHub.Models.BeginDataReplacement();
        try
        {
            await StartStorageAsync();
        }
        finally
        {
            CoreHub.Models.EndDataReplacement();
        }
    }

    /// <summary>False while the services are still starting: the game then ends by itself as soon as they have.</summary>
    static bool AgreeToQuit()
    {
        _hostCancellation.Cancel();
        if (_activation is not { IsCompleted: false } activation)
            return true;
        QuitAfter(activation).Forget();
        return false;
    }

    static async Task QuitAfter(Task activation)
    {
        await activation.ContinueWith(static _ => { }, TaskScheduler.Default);
        App.Quit();
    }

    static void End()
    {
        Root?.Dispose();
        Root = null;
    }
}
