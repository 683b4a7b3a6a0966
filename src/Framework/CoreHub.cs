using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// The way to everything that the application has only once. It all belongs to the root of the scene; before the root has woken, there are
/// only the events and the log.
/// </summary>
public static class CoreHub
{
    static CoreHub() => GameLoop.OnReset(static () =>
    {
        Core = null!;
        Events = new();
    });

    public static CoreEvents Events { get; private set; } = new();

    public static CoreBehaviour Core { get; private set; } = null!;

    /// <summary>
    /// True once the game has everything that is named here. Rooms, people and windows are also shown without it: ask this before they
    /// need it.
    /// </summary>
    public static bool IsGameRunning => Core.IsAlive() && Core.PauseManager != null;   // which is made last

    public static Behaviour Behaviour => Core;

    public static StatesManager States => Core.States;
    public static ContextManager ContextManager => Core.ContextManager;
    public static IGameClock Time => Core.Time;
    public static TimeTools TimeTools => Core.TimeTools;
    public static TimeController TimeController => TimeController.Instance;
    public static IGameScheduler GameScheduler => Core.GameScheduler;
    public static ModelsManager Models => Core.Models;
    public static InputManager Input => Core.Input;
    public static SoundController SoundController => Core.SoundController;
    public static SoundListener AudioListener => Core.AudioListener;
    public static PauseManager PauseManager => Core.PauseManager;
    public static ShutterController ShutterController => Core.ShutterController;
    public static LoadingScreen LoadingScreen => Core.LoadingScreen;
    public static FloatingHintManager FloatingHintManager => Core.FloatingHintManager;
    public static GodVoice GodVoice => Core.GodVoice;

    /// <summary>True when the application has agreed to end.</summary>
    public static bool IsQuitting => CoreBehaviour.IsQuitting;

    /// <summary>The height of the screen in pixels.</summary>
    public static int ScreenHeight => CoreBehaviour.ScreenHeight;

    public static float InverseScreenHeight => CoreBehaviour.InverseScreenHeight;

    public static void Initialize(CoreBehaviour root) => Core = root;

    public static T GetService<T>() where T : class, IService => Core.Services.Get<T>();

    public static void Log(AlertLevel level, string group, string message, EngineObject? context = null) =>
        Prod.Print(level, group, message, context);

    public static void Log(Exception exception) => Prod.LogException(exception);

    public static void Check(AlertLevel level, string group, string message, bool condition, EngineObject? context = null) =>
        Prod.Check(level, group, message, condition, context);

    public static void PlaceAudioListener(SoundListener listener, Vector3 position) => listener.Transform.Position = position;

    public static void MoveAudioListenerToRoot(SoundListener listener) => PlaceAudioListener(listener, Core.Transform.Position);
}
