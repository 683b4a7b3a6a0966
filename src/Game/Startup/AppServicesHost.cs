using System.Threading;
using Engine;
using Game.Config;
using Services.Storage;
using SVCore;

namespace Game.Startup;

/// <summary>
/// The way to what works in the background as long as the game runs: saves, the connection to the server, the configuration. It
/// begins with the first <see cref="StartAsync"/> and ends with the program, whatever the game does meanwhile.
/// </summary>
public static class AppServicesHost
{
    static ReactiveValue<GameConfig?> _config = new();
    static CancellationTokenSource _hostCancellation = new();
    static Task? _activation;

    static AppServicesHost() => GameLoop.OnReset(static () =>
    {
        End();
        (_hostCancellation, _activation, _config) = (new(), null, new());
    });

    /// <summary>None before the start.</summary>
    public static GameRootNode? Root { get; private set; }

    /// <summary>None before the first <see cref="UpdateConfigAsync"/>.</summary>
    public static IReadOnlyReactiveValue<GameConfig?> GameConfig => _config;

    public static IRemoteValues RemoteValues { get; } = new BuiltInValues();

    public static IStorageService Storage => Services.Storage;

    static GameRootNode Services => Root ?? throw new InvalidOperationException("The game's services have not been started.");

    /// <summary>Starts the services. Later calls wait for the first. What fails is logged, and the rest goes on without it.</summary>
    public static async Task StartAsync()
    {
        if (Root == null)
        {
            App.QuitRequested += AgreeToQuit;
            App.Quitting += End;
            Root = new();
            _activation = NodeLifecycle.RunAsync(Root, _hostCancellation.Token);
        }
        if (_activation is not { } activation)
            return;
        try
        {
            await activation;
        }
        catch (Exception error)
        {
            if (error is not OperationCanceledException)
                Log.Exception(error);
            _activation = null;
        }
    }

    public static async Task UpdateConfigAsync()
    {
        var config = await BuiltInConfig.LoadAsync();
        GameConfigPostProcess.Apply(config);
        _config.Value = config;
    }

    /// <summary>Services that are just being started must come to an end first; then the game ends by itself.</summary>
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

    sealed class BuiltInValues : IRemoteValues
    {
        public IReadOnlyReactiveValue<float> IngameCameraScale { get; } = new ReactiveValue<float>(1);

        public IReadOnlyReactiveValue<int> WishBubblesVariant { get; } = new ReactiveValue<int>(1);
    }
}
