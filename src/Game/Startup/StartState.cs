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
/// The state with which the game begins, also when it restarts. It prepares everything behind the loading screen and leads on to
/// the main menu, with or without a connection.
/// </summary>
public sealed class StartState : BaseState, IStartState
{
    /// <summary>The part of the loading bar that the steps fill. The rest is for the pictures of the menu.</summary>
    const float ShareOfSteps = 0.4f;

    /// <summary>The start downloads the restaurants of so many next levels.</summary>
    const int LevelsAhead = 100;

    [Authored] EventReference _helloSound = default;
    readonly List<StartupStepStats> _stepStats = [];
    readonly SerialDisposable _services = new();
    CancellationTokenSource _startCancellation = new();
    Task _endOfPatience = Task.CompletedTask;   // ends when the start waits no longer for the server
    bool _hasStartedEngine;

    /// <summary>
    /// Seconds for which a whole start waits for the server, however many steps ask it for something. Answers that come later are
    /// taken over while the menu is shown.
    /// </summary>
    static double Patience => HttpTransport.Patience;

    /// <summary>The one start state. Null before the game has its states, and in a room that is shown without the game.</summary>
    public static StartState? Running => CoreHub.IsGameRunning ? CoreHub.States.Get<StartState>() : null;

    /// <summary>The events of the game, the same ones as long as the program runs.</summary>
    public GameEvents Events { get; } = new();

    /// <summary>The features that somebody holds. Every start makes new ones, so that nobody holds any.</summary>
    public GameFeatures GameFeatures { get; private set; } = new();

    protected override void OnWake()
    {
        base.OnWake();
        GameEvents.Running = Events;
        OnDestroyDisposables.Add(_services);
        App.Quitting += Stop;
    }

    protected override void OnDestroy()
    {
        App.Quitting -= Stop;
        if (GameEvents.Running == Events)
            GameEvents.Running = null;
        base.OnDestroy();
    }

    /// <summary>Ends the steps, so that they are not tried again when they fail because the program ends.</summary>
    void Stop() => _startCancellation.Cancel();

    public async Task StartGameAsync()
    {
        _startCancellation.Cancel();
        _startCancellation = new();
        var token = _startCancellation.Token;
        CoreHub.Core.SetProtectedTimer(new GameClock());
        GameFeatures.Dispose();
        GameFeatures = new();
        _stepStats.Clear();
        var screen = CoreHub.LoadingScreen.Activate(0);
        if (ApplicationSettings.Instance is { } settings)
            screen.SetVersion($"{settings.Version} / {settings.BuildNumber}");

        ReadSavesAsync(token).Forget();
        await Wait.Until(static () => LocalizationService.IsInitialized, token);
        if (ConsentForm.IsRequired)
            await ShowAsync(ConsentForm.AskAsync, screen, token);
        await RunStepsAsync(screen, token);
        // The first frames of the menu take long. They must not be seen through a blind that stands half open.
        await Wait.Until(static () => CoreHub.ShutterController.Phase <= 0 || !Graphics.IsDrawing, token);

        await CoreHub.States.WaitForState<StartState>(token);
        CoreHub.Events.OnGameLoaded.Invoke();
        Events.OnLoadingComplete.Invoke(new(CoreHub.Models.Get<ProgressModel>().Current.Value == LevelId.First, _stepStats));
        CoreHub.ContextManager.Preload<TutorialContext>(ContextFlags.KeepAlive).Initialize(GameFeatures);
        SetStateData<MainMenuState>(null);   // after a restart the player may stand before another level
        SwitchToMainMenu(addToStack: true);
        FollowPictures(screen, token).Forget();
    }

    /// <summary>Takes all steps. When one fails, the player is told, and all begin again.</summary>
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

    /// <summary>Reads the saves from the disk. Each part has a frame of its own, so that no frame takes too long.</summary>
    static async Task ReadSavesAsync(CancellationToken token)
    {
        await Wait.NextFrame(token);
        await AppServicesHost.StartAsync();
        await Wait.NextFrame(token);
        await AppServicesHost.Storage.InitializeAsync(token);
    }

    /// <summary>Waits for the saves. Services that could not be started are started once more.</summary>
    static async Task LoadRecordsAsync()
    {
        await AppServicesHost.StartAsync();
        await Wait.Work(CoreHub.ContextManager.Preload<StorageContext>(ContextFlags.KeepAlive).InitializeAsync());
    }

    async Task StartNetworkAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        _endOfPatience = Wait.RealSeconds(Patience, token);   // begins only now: time that a slow disk has taken does not count
        var connecting = AppServicesHost.StartNetworkAsync();
        var catalog = UpdateCatalogAsync(token);
        var both = Task.WhenAll(connecting, catalog);
        if (await Task.WhenAny(both, _endOfPatience) == both)
        {
            await both;
            var size = await catalog;
            if (size > 0)
                report(new(1, size, size));
        }
        else
            both.Forget();
        token.ThrowIfCancellationRequested();
    }

    /// <summary>Fetches the list of what can be downloaded. A game that ships with everything does without it.</summary>
    /// <returns>The size of the list in bytes.</returns>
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

    /// <summary>Asks the server for the configuration. Without an answer, the last one holds.</summary>
    async Task UpdateConfigAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        try
        {
            await AppServicesHost.UpdateConfigAsync(ReportDownload, patience: _endOfPatience).WaitAsync(token);
            report(new(1));
        }
        catch (TimeoutException)
        {
        }

        void ReportDownload(TransferProgress download) => report(new(download.Fraction, download.Total, download.Done));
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

    /// <summary>Starts the analytics and the advertisements. Those of the last start end first, so that nothing counts twice.</summary>
    async Task StartServicesAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        CoreHub.ContextManager.Preload<PurchaseContext>(ContextFlags.KeepAlive);
        _services.Disposable = null;
        var reporter = new GameAnalyticsReporter();
        var ads = new AdsBridge();
        _services.Disposable = new CompositeDisposable(reporter, ads);
        await reporter.InitAsync();
        await ads.InitAsync();
        report(new(1));
    }

    /// <summary>Asks for the values that the server can change. The game can be played without them.</summary>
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

    /// <summary>Compares the save with the one on the server. When that takes too long, the menu does it again.</summary>
    async Task SyncProgressAsync(Action<StartupProgressInfo> report, CancellationToken token)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(token);
        var sync = CoreHub.ContextManager.Preload<CloudSaveContext>(ContextFlags.KeepAlive)
            .InitialProgressSyncAsync(transfer => report(new(transfer.Fraction, transfer.Total, transfer.Done)), patience.Token);
        if (await Task.WhenAny(sync, _endOfPatience) != sync)
            patience.Cancel();
        await sync.IgnoringCancellation();
        token.ThrowIfCancellationRequested();
    }

    /// <summary>Downloads the restaurants that the player will need soon. Without a connection he is told, and can try again.</summary>
    static async Task FetchRestaurantsAsync(Action<StartupProgressInfo> report, LoadingScreen screen, CancellationToken token)
    {
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        var last = levels.AddLevels(CoreHub.Models.Get<ProgressModel>().Current.Value, LevelsAhead).Restaurant;
        var restaurants = CoreHub.ContextManager.Get<RemoteDependenciesContext>();
        while (true)
        {
            var isThere = new TaskCompletionSource<bool>();
            using (restaurants.EnqueueDependenciesLoad(last, report, () => isThere.TrySetResult(false), () => isThere.TrySetResult(true)))
                if (await isThere.Task.WaitAsync(token))
                    return;
            await ShowAsync(static token => Dialogs.TellAsync(LocKeys.Common.NoInternetMessage, token: token), screen, token);
        }
    }

    static Task WaitForBlind(CancellationToken token) => Wait.Until(static () => CoreHub.ShutterController.Phase <= 0, token);

    /// <summary>Shows the player a dialog, and hides the loading screen as long as it is open.</summary>
    static async Task ShowAsync(Func<CancellationToken, Task> dialog, LoadingScreen screen, CancellationToken token)
    {
        await WaitForBlind(token);
        screen.SceneObject.SetActive(false);
        await dialog(token);
        screen.Activate(0);
    }

    /// <summary>Keeps the loading screen until the menu has its pictures. Until then the menu stands still and takes no input.</summary>
    async Task FollowPictures(LoadingScreen screen, CancellationToken token)
    {
        using var noInput = CoreHub.Input.Disable(screen);
        CoreHub.PauseManager.Pause(screen);
        try
        {
            var most = 0f;
            await FollowWhile(static () => CoreHub.States.IsBusy);   // while the room waits for its pictures
            StartTimes.Note("restaurant");
            await Wait.NextFrame(token);   // the menu is drawn once, and asks for its pictures
            await FollowWhile(static () => SpriteLibrary.IsBusy);

            async Task FollowWhile(Func<bool> isWaiting)
            {
                for (; isWaiting(); await Wait.NextFrame(token))
                {
                    if (!SpriteLibrary.IsBusy)
                        continue;
                    most = Math.Max(most, SpriteLibrary.Progress);
                    screen.SetPhase(ShareOfSteps + (1 - ShareOfSteps) * most, skipAnimation: false);
                }
            }
        }
        finally
        {
            CoreHub.PauseManager.Unpause(screen);
        }
        StartTimes.Note("menu");
        StartTimes.Tell();
        var restaurant = CoreHub.Models.Get<ProgressModel>().Current.Value.Restaurant;
        ReadAhead.FinishAsync($"{ApplicationSettings.Instance?.BuildNumber} {restaurant}").Forget();
        SoundSystem.PrepareAll();   // not before the pictures are there, which need every core
        screen.SetPhase(1, skipAnimation: true);
        screen.Deactivate(1);
        CoreHub.SoundController.Play2DSound(_helloSound);
    }
}
