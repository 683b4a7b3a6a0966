using System.Diagnostics;
using System.Threading;
using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Tutorial;
using Game.Ui;
using Services.Ads;
using Services.Storage;
using SVCore;

namespace Game.Startup;

/// <summary>Begins the game: hangs the framework into the frame and opens the scene with the root of everything.</summary>
public static class GameProgram
{
    const string MainScene = "Main";

    [DrawnAs("game")]
    public static void Start() => Start(teaches: true);

    /// <summary>For whoever looks at something else than a new player's first steps. <see cref="TutorialContext.Teach"/> brings lessons back.</summary>
    public static void StartWithoutLessons() => Start(teaches: false);

    static void Start(bool teaches)
    {
        TutorialContext.Teaches = teaches;
        Premieres.AreShown = teaches;
        CoreBehaviour.RegisterCoreUpdates();
        Needs.AddSource(FindNeed);
        EventSystem.Gate = InputLockFilter.IsReachable;
        Scenes.Open = OpenScene;
        Scenes.Load(MainScene);
    }

    /// <summary>What classes can ask for beside models and shared contexts: saved records, the events of the game, its formulas and advertisements.</summary>
    static object? FindNeed(Type type)
    {
        if (type == typeof(GameEvents))
            return StartState.Running?.Events;
        if (type == typeof(FormulasEvaluator))
            return CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        if (type == typeof(AdsManager))
            return AdsManager.Instance;
        return typeof(StorageFrontend).IsAssignableFrom(type) ? AppServicesHost.Root?.Container.Resolve(type) : null;
    }

    /// <summary>
    /// Runs the frames that nobody would see, for the blind is closed, without drawing them: until the main menu stands, or as long as the
    /// player can be expected to look at a blind. Who needs more time, or the player, gets it in the frames after these.
    /// </summary>
    public static void RunUnseen(TimeSpan patience)
    {
        for (var time = Stopwatch.StartNew(); time.Elapsed < patience && !IsMenuThere; Thread.Yield())
            GameLoop.Tick(0);
        if (IsMenuThere)
            CoreHub.LoadingScreen.SceneObject.SetActive(false);   // the blind opens on the menu itself
        Graphics.DrawUnseen();
    }

    static bool IsMenuThere => CoreHub.Core.IsAlive() && CoreHub.States is { IsBusy: false, Current: MainMenuState };

    /// <summary>A scene that nobody has written is empty, such as the one between two others.</summary>
    static void OpenScene(string name)
    {
        var path = $"scenes/{name}";
        if (Assets.Exists(path))
            Assets.Template(path)?.Copy();
    }
}
