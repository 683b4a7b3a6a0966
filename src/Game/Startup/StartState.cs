using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Tutorial;
using Game.Ui;
using GameModels;
using Services.Content;
using Services.Network;
using Services.RemoteConfig;
using SVCore;
using Varnholt.AppModules.Settings.Application;
using Varnholt.Tools;

namespace Game.Startup;

/// <summary>
/// The state with which the game begins, and begins anew. It makes everything ready behind the loading screen and leads on to
/// the main menu, with or without a connection.
/// </summary>
public sealed class StartState : BaseState, IStartState
{
    /// <summary>Of the bar; the rest is for the pictures of the menu.</summary>
    const float ShareOfSteps = 0.4f;

    const int LevelsAhead = 100;

    [Authored] EventReference _helloSound = default;
    readonly List<StartupStepStats> _stepStats = [];
    readonly SerialDisposable _services = new();
    CancellationTokenSource _startCancellation = new();
    Task _patience = Task.CompletedTask;
    bool _hasStartedEngine;

    /// <summary>Seconds for which a whole start waits for the server, however many steps ask it for something. What comes later is taken over while the menu is shown.</summary>
    static double Patience => HttpTransport.Patience;

    /// <summary>None before the game has its states, and in a room that is shown without the game.</summary>
    public static StartState? Running => CoreHub.Core.IsAlive() && CoreHub.States is { } states ? states.Get<StartState>() : null;

    /// <summary>Lives as long as the program.</summary>
    public GameEvents Events { get; } = new();

    /// <summary>New with every start: whoever held a feature before holds nothing now.</summary>
    public GameFeatures GameFeatures { get; private set; } = new();

    protected override void OnWake()
    {
        base.OnWake();
        OnDestroyDisposables.Add(_services);
        App.Quitting += Stop;
    }

    protected override void OnDestroy()
    {
        App.Quitting -= Stop;
        base.OnDestroy();
    }

    /// <summary>Steps that fail because the game ends are not tried again.</summary>
    void Stop() => _startCancellation.Cancel();

    public async Task StartGameAsync()
    {
        _startCancellation.Cancel();
        _startCancellation = new();
        var token = _startCancellation.Token;
        CoreHub.Core.SetProtectedTimer(new GameClock());
        GameFeatures.Dispose();
        GameFeatures = new();
        var screen = CoreHub.LoadingScreen.Activate(0);
        if (ApplicationSettings.Instance is { } settings)
            screen.SetVersion($"{settings.Version} / {settings.BuildNumber}");

        ReadSavesAsync(token).Forget();
        await Wait.Until(static () => LocalizationService.IsInitialized, token);
        if (ConsentForm.IsRequired)
            await ShowAsync(ConsentForm.AskAsync, screen, token);
        await RunStepsAsync(screen, token);
        // The menu begins with long frames, which nobody shall see through a blind that stands half open.
        await Wait.Until(static () => CoreHub.ShutterController.Phase <= 0 || !Graphics.IsDrawing, token);

        await CoreHub.States.WaitForState<StartState>(token);
        CoreHub.Events.OnGameLoaded.Invoke();
        Events.OnLoadingComplete.Invoke(new(CoreHub.Models.Get<ProgressModel>().Current.Value == LevelId.First, _stepStats));
        CoreHub.ContextManager.Preload<TutorialContext>(ContextFlags.KeepAlive).Initialize();
        SetStateData<MainMenuState>(null);   // the player may be elsewhere now
        SwitchToMainMenu(addToStack: true);
        FollowPictures(screen, token).Forget();
    }

    /// <summary>Begins again with the first step until all have come to their end.</summary>
    async Task RunStepsAsync(LoadingScreen screen, CancellationToken token)
    {
        CoreHub.Models.Get<SystemModel>().FirstLaunchDone.Value = true;
        while (true)
        {
            var steps = new StartupProgress(
            [
                new(new("storage-init", false, static (_, _) => LoadRecordsAsync()), 1),
                new(new("network-and-addressables-init", false, StartNetworkAsync), 2),
                new(new("config-load", false, UpdateConfigAsync), 2),
                new(new("models-init", false, StartEngineAsync), 1),
                new(new("services-init", false, StartServicesAsync), 1),
                new(new("remote-variables", false, static (_, token) => UpdateVariablesAsync(token)), 1),
                new(new("progress-sync", false, SyncProgressAsync), 2),
                new(new("remote-bundles", true, (report, token) => FetchRestaurantsAsync(report, screen, token)), 3),
            ]);
            steps.Progress += info =>
            {
                screen.SetPhase(ShareOfSteps * info.Progress, skipAnimation: false);
                screen.SetDownloadState(info.BytesToDownload, info.BytesDownloaded);
            };
            steps.StepCompleted += step =>
            {
                _stepStats.Add(step);
                StartTimes.Note(step.Name);
            };
            try
            {
                await steps.RunAsync(token);
                return;
            }
            catch (Exception error) when (!token.IsCancellationRequested)
            {
                Prod.LogException(error);
            }
            await ShowAsync(static token => Dialogs.TellAsync(LocKeys.Common.RestartOnErrorMessage, token: token), screen, token);
        }
    }

    /// <summary>Each part in a frame of its own, for the one in which the start begins is long enough.</summary>
    static async Task ReadSavesAsync(CancellationToken token)
    {
        await Wait.NextFrame(token);
        await AppServicesHost.StartAsync();
        await Wait.NextFrame(token);
        await AppServicesHost.Storage.InitializeAsync(token);
    }

    /// <summary>Services that could not be started are started anew.</summary>
    static async Task LoadRecordsAsync()
    {
        await AppServicesHost.StartAsync();
        await Wait.Work(CoreHub.ContextManager.Preload<StorageContext>(ContextFlags.KeepAlive).InitializeAsync());
    }

    async Task StartNetworkAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        _patience = Wait.RealSeconds(Patience, token);   // a slow disk has taken its own time before
        var (connecting, catalog) = (AppServicesHost.StartNetworkAsync(), UpdateCatalogAsync(token));
        var both = Task.WhenAll(connecting, catalog);
        if (await Task.WhenAny(both, _patience) != both)
            both.Forget();
        else
        {
            await both;
            if (await catalog is > 0 and var size)
                report(new(1, size, size));
        }
        token.ThrowIfCancellationRequested();
    }

    /// <summary>Only a game that has not brought everything along will miss it.</summary>
    static async Task<long> UpdateCatalogAsync(CancellationToken token)
    {
        try
        {
            return await RemoteContent.UpdateCatalogAsync(token);
        }
        catch (Exception error) when (!token.IsCancellationRequested)
        {
            Prod.LogWarning($"Nobody says which content could be had: {error.Message}");
            return 0;
        }
    }

    /// <summary>Without an answer from the server the configuration is that of the last time.</summary>
    async Task UpdateConfigAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        try
        {
            await AppServicesHost.UpdateConfigAsync(download => report(new(download.Fraction, download.Total, download.Done)), patience: _patience).WaitAsync(token);
            report(new(1));
        }
        catch (TimeoutException)
        {
        }
    }

    Task StartEngineAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        CoreHub.ContextManager.Preload<DatabasesContext>(ContextFlags.KeepAlive).Initialize();
        CoreHub.ContextManager.Preload<JSONDatabasesContext>(ContextFlags.KeepAlive);
        CoreHub.ContextManager.Preload<RemoteDependenciesContext>(ContextFlags.KeepAlive);
        if (!_hasStartedEngine)
        {
            _hasStartedEngine = true;
            CoreHub.Events.OnGameEngineInitialize.Invoke();
            CoreHub.Events.OnGameEngineStart.Invoke();
        }
        report(new(1));
        return Task.CompletedTask;
    }

    /// <summary>What was there before a restart makes room first: nothing may be counted twice.</summary>
    async Task StartServicesAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        CoreHub.ContextManager.Preload<PurchaseContext>(ContextFlags.KeepAlive);
        _services.Disposable = null;
        var (reporter, ads) = (new GameAnalyticsReporter(), new AdsBridge());
        _services.Disposable = new CompositeDisposable(reporter, ads);
        await reporter.InitAsync();
        await ads.InitAsync();
        report(new(1));
    }

    /// <summary>Nobody needs them to play.</summary>
    static async Task UpdateVariablesAsync(CancellationToken token)
    {
        try
        {
            await RemoteVariablesManager.Instance.InitAsync().WaitAsync(token);
        }
        catch (Exception error) when (!token.IsCancellationRequested)
        {
            Prod.LogException(error);
        }
    }

    /// <summary>A server that does not answer soon is asked again from the menu.</summary>
    async Task SyncProgressAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(token);
        var sync = CoreHub.ContextManager.Preload<CloudSaveContext>(ContextFlags.KeepAlive)
            .InitialProgressSyncAsync(transfer => report(new(transfer.Fraction, transfer.Total, transfer.Done)), patience.Token);
        if (await Task.WhenAny(sync, _patience) != sync)
            patience.Cancel();
        await sync.IgnoringCancellation();
        token.ThrowIfCancellationRequested();
    }

    /// <summary>What the player will need soon. Without a connection he is told, and it is tried again.</summary>
    static async Task FetchRestaurantsAsync(Action<StartupProgressInfo> report, LoadingScreen screen, CancellationToken token)
    {
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        var last = levels.AddLevels(CoreHub.Models.Get<ProgressModel>().Current.Value, LevelsAhead).Restaurant;
        while (true)
        {
            var isThere = new TaskCompletionSource<bool>();
            using (CoreHub.ContextManager.Get<RemoteDependenciesContext>().EnqueueDependenciesLoad(last, report, () => isThere.TrySetResult(false), () => isThere.TrySetResult(true)))
                if (await isThere.Task.WaitAsync(token))
                    return;
            await ShowAsync(static token => Dialogs.TellAsync(LocKeys.Common.NoInternetMessage, token: token), screen, token);
        }
    }

    static Task WaitForBlind(CancellationToken token) => Wait.Until(static () => CoreHub.ShutterController.Phase <= 0, token);

    /// <summary>The loading screen makes room for a question to the player.</summary>
    static async Task ShowAsync(Func<CancellationToken, Task> dialog, LoadingScreen screen, CancellationToken token)
    {
        await WaitForBlind(token);
        screen.SceneObject.SetActive(false);
        await dialog(token);
        screen.Activate(0);
    }

    /// <summary>Keeps the loading screen until everything behind it can be seen. Until then nothing happens there, and no key reaches it.</summary>
    async Task FollowPictures(LoadingScreen screen, CancellationToken token)
    {
        using var noInput = CoreHub.Input.Disable(screen);
        CoreHub.PauseManager.Pause(screen);
        try
        {
            var most = 0f;
            await FollowWhile(static () => CoreHub.States.IsBusy);   // the room waits for its pictures
            StartTimes.Note("restaurant");
            await Wait.NextFrame(token);   // in which the menu is drawn, and asks for its own
            await FollowWhile(static () => SpriteLibrary.IsBusy);

            async Task FollowWhile(Func<bool> isWaiting)
            {
                for (; isWaiting(); await Wait.NextFrame(token))
                    if (SpriteLibrary.IsBusy)
                        screen.SetPhase(ShareOfSteps + (1 - ShareOfSteps) * (most = Math.Max(most, SpriteLibrary.Progress)), skipAnimation: false);
            }
        }
        finally
        {
            CoreHub.PauseManager.Unpause(screen);
        }
        StartTimes.Note("menu");
        StartTimes.Tell();
        ReadAhead.FinishAsync($"{ApplicationSettings.Instance?.BuildNumber} {CoreHub.Models.Get<ProgressModel>().Current.Value.Restaurant}").Forget();
        SoundSystem.PrepareAll();   // not before: the pictures need every core
        screen.SetPhase(1, skipAnimation: true);
        screen.Deactivate(1);
        CoreHub.SoundController.Play2DSound(_helloSound);
    }
}
