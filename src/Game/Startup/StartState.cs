using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Tutorial;
using SVCore;
using Varnholt.AppModules.Settings.Application;

namespace Game.Startup;

/// <summary>The state with which the game begins. It leads on to the main menu, which is made ready behind the loading screen.</summary>
public sealed class StartState : BaseState, IStartState
{
    bool _hasStartedEngine;

    /// <summary>None before the game has its states, and in a room that is shown without the game.</summary>
    public static StartState? Running => CoreHub.Core.IsAlive() && CoreHub.States is { } states ? states.Get<StartState>() : null;

    /// <summary>Lives as long as the program.</summary>
    public GameEvents Events { get; } = new();

    /// <summary>New with every start: whoever held a feature before holds nothing now.</summary>
    public GameFeatures GameFeatures { get; private set; } = new();

    public async Task StartGameAsync()
    {
        var isFirst = !_hasStartedEngine;
        GameFeatures.Dispose();
        GameFeatures = new();
        CoreHub.Core.SetProtectedTimer(new GameClock());
        if (isFirst)
        {
            _hasStartedEngine = true;
            var screen = CoreHub.LoadingScreen.Activate(0);
            if (ApplicationSettings.Instance is { } settings)
                screen.SetVersion($"{settings.Version} / {settings.BuildNumber}");
            var loading = Wait.Work(Task.WhenAll(LoadRecords(), AppServicesHost.UpdateConfigAsync()));
            // The blind opens on the loading screen, and what keeps the frames waiting begins only then.
            await Wait.Until(static () => CoreHub.ShutterController.Phase <= 0);
            await loading;
            CoreHub.ContextManager.Preload<DatabasesContext>(ContextFlags.KeepAlive).Initialize();
            CoreHub.Events.OnGameEngineInitialize.Invoke();
            CoreHub.Events.OnGameEngineStart.Invoke();
        }
        await CoreHub.States.WaitForState<StartState>();
        CoreHub.Events.OnGameLoaded.Invoke();
        SwitchToMainMenu(addToStack: true);
        if (isFirst)
            FollowPictures(CoreHub.LoadingScreen).Forget();
    }

    static async Task LoadRecords()
    {
        await AppServicesHost.StartAsync();
        await CoreHub.ContextManager.Preload<StorageContext>(ContextFlags.KeepAlive).InitializeAsync();
    }

    /// <summary>Keeps the loading screen until everything behind it can be seen. Until then nothing happens there, and no key reaches it.</summary>
    static async Task FollowPictures(LoadingScreen screen)
    {
        using var noInput = CoreHub.Input.Disable(screen);
        CoreHub.PauseManager.Pause(screen);
        await Wait.Until(static () => !CoreHub.States.IsBusy);
        await Wait.NextFrame();   // in which the menu is drawn, and asks for its pictures
        for (var most = 0f; SpriteLibrary.Progress < 1;)
        {
            screen.SetPhase(most = Math.Max(most, SpriteLibrary.Progress), skipAnimation: false);
            await Wait.NextFrame();
        }
        StartTimes.Note("menu");
        StartTimes.Tell();
        SoundSystem.PrepareAll();   // not before: the pictures need every core
        CoreHub.PauseManager.Unpause(screen);
        screen.SetPhase(1, skipAnimation: true);
        screen.Deactivate(1);
    }
}
