using System.Collections;
using System.Threading;
using Engine;
using GameModels;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// The root of the application. It finds the managers that stand below it in the scene, makes the others, begins the game, and then drives
/// the clock and the pause frame by frame. There is only one, whatever scenes are opened.
/// </summary>
[UpdateOrder(-400)]
public sealed class CoreBehaviour : Behaviour
{
    const string LogGroup = "System";
    const int FrameRate = 60;

    CancellationTokenSource _lifetime = null!;

    static CoreBehaviour() => GameLoop.OnReset(static () => IsQuitting = false);

    public static bool IsQuitting { get; private set; }

    /// <summary>The height of the screen in pixels.</summary>
    public static int ScreenHeight => ScreenWatcher.Height;

    public static float InverseScreenHeight => ScreenWatcher.InverseHeight;

    public SoundListener AudioListener { get; private set; } = null!;
    public ContextManager ContextManager { get; private set; } = null!;
    public ServiceRegistry Services { get; private set; } = null!;
    public ShutterController ShutterController { get; private set; } = null!;
    public FloatingHintManager FloatingHintManager { get; private set; } = null!;
    public ModelsManager Models { get; private set; } = null!;
    public GodVoice GodVoice { get; private set; } = null!;
    public LoadingScreen LoadingScreen { get; private set; } = null!;
    public InputManager Input { get; private set; } = null!;
    public TimeTools TimeTools { get; private set; } = null!;
    public PauseManager PauseManager { get; private set; } = null!;
    public SoundController SoundController { get; private set; } = null!;
    public StatesManager States { get; private set; } = null!;
    public GameScheduler GameScheduler { get; private set; } = null!;

    /// <summary>The game's own date and time.</summary>
    public IGameClock Time { get; private set; } = null!;

    /// <summary>Installs everything that works without a root as well. Call it once, before the first scene.</summary>
    public static void RegisterCoreUpdates()
    {
        DynamicTypesManager.GetTypes("");   // the first question builds its index
        ScreenWatcher.Install();
        Needs.Install();
        SafeAreaSystem.RegisterSystem();
        ModelsManager.Instance.RegisterAll();
    }

    /// <summary>Puts the game's own clock in place of the device's.</summary>
    public void SetProtectedTimer(IGameClock clock) => Time = clock;

    protected override void OnWake()
    {
        if (CoreHub.Core.IsAlive())
        {
            Enabled = false;
            SceneObject.SetActive(false);
            SceneObject.DestroyNow();
            return;
        }
        // These are made here and not with the component, because templates and duplicates of the root are components too.
        _lifetime = new();
        TimeTools = new();
        GameScheduler = new();
        Time = new LocalGameClock();
        CoreHub.Initialize(this);
        _ = TimeController.Instance;   // makes it now, because other threads cannot
        SceneObject.KeepAcrossScenes();
        App.VerticalSync = false;
        App.TargetFrameRate = FrameRate;
        ScreenWatcher.Measure();
        App.Paused += SaveModels;
        App.Quitting += SayGoodbye;
    }

    protected override void OnDestroy()
    {
        App.Paused -= SaveModels;
        App.Quitting -= SayGoodbye;
        App.QuitRequested -= AgreeToQuit;
    }

    protected override void OnStart() => Run(StartUp());

    IEnumerator StartUp()
    {
        // The first picture is on the screen before the work begins.
        yield return null;
        yield return null;
        yield return null;
        Models = ModelsManager.Instance;
        Models.Initialize();
        LocalizationService.InitAsync(Models.Get<SystemModel>().LanguageCode).Forget();
        yield return null;
        Services = new ServiceRegistry();
        ShutterController = Find<ShutterController>();
        GodVoice = Find<GodVoice>();
        LoadingScreen = Find<LoadingScreen>();
        FloatingHintManager = Find<FloatingHintManager>();
        ContextManager = Find<ContextManager>();
        States = Find<StatesManager>();
        AudioListener = new SceneObject("AudioListener", Transform).Add<SoundListener>();
        SoundController = Find<SoundController>();
        Input = SceneObject.GetOrAdd<InputManager>();
        PauseManager = new PauseManager();
        if (!PlatformOverlay.Overlay.Initialize())
            CoreHub.Log(AlertLevel.Notify, LogGroup, PlatformOverlay.Overlay.ErrorText);
        GameScheduler.Start(_lifetime.Token);
        States.LaunchGame();
        App.QuitRequested += AgreeToQuit;
    }

    T Find<T>() where T : Component =>
        GetInChildren<T>(includeInactive: true)
        ?? throw new InvalidOperationException($"The game cannot start: there is no {typeof(T).Name} below \"{Name}\".");

    protected override void OnUpdate()
    {
        Time.Tick();
        if (PauseManager == null)
            return;
        PauseManager.SetLocked(States.IsBusy);
        PauseManager.Update();
    }

    /// <summary>Saves when the window is minimised and when it comes back, because the game may end without another chance.</summary>
    void SaveModels(bool paused)
    {
        if (Models == null)
            return;
        Models.EnableSaving();
        Models.SaveAll();
    }

    bool AgreeToQuit()
    {
        IsQuitting = true;
        _lifetime.Dispose();
        Models.EnableSaving();
        Models.SaveAll();
        CoreHub.Events.OnGameEngineStop.Invoke();
        return true;
    }

    static void SayGoodbye() => CoreHub.Log(AlertLevel.Notify, LogGroup, "Bye bye!");
}
