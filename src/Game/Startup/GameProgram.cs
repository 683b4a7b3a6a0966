using System.Diagnostics;
using System.Threading;
using Engine;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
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

    /// <summary>Starts the game without lessons and films. <see cref="TutorialContext.Teach"/> brings lessons back.</summary>
    public static void StartWithoutLessons() => Start(teaches: false);

    static void Start(bool teaches)
    {
        TutorialContext.Teaches = teaches;
        Premieres.AreShown = teaches;
        CoreBehaviour.RegisterCoreUpdates();
        Needs.AddSource(FindNeed);
        EventSystem.Gate = InputLockFilter.IsReachable;
        InputLock.IsPlayersTurn = IsPlayersTurn;
        CurrencyModel.Spending += CheckMark;
        Scenes.Open = OpenScene;
        ReadChoices();
        Scenes.Load(MainScene);
    }

    /// <summary>
    /// Reads what the player has chosen before there are frames, which would stand still as long as the disk does not answer. The blind
    /// says so.
    /// </summary>
    static void ReadChoices()
    {
        _ = Preferences.GetText("");
        _ = InputManager.Settings;
    }

    /// <summary>True while the player looks at the menu or at a window over it, and nothing is being shown to him.</summary>
    static bool IsPlayersTurn()
    {
        if (!StatesManager.IsSettled || CoreHub.States.Current is ItemTransferState or CutsceneState)
            return false;
        var isInMenu = CoreHub.States.HaveStateOnStack<MainMenuState>() && !CoreHub.States.HaveStateOnStack<LevelState>();
        return isInMenu && CoreHub.ContextManager.Get<TutorialContext>().Running is not { IsTeaching: true };
    }

    /// <summary>Reports a button that takes something without the mark of a price.</summary>
    static void CheckMark(CurrencyAmount price)
    {
        if (EventSystem.Answering is not { } pressed || pressed.Get<Costly>() is { Enabled: true })
            return;
        var cost = $"{price.Amount} {price.Currency}";
        Log.Error($"{pressed.Path} takes {cost}, and needs the mark <Costly/>: else somebody pays by accident.", pressed);
    }

    /// <summary>
    /// Finds what an <see cref="InjectMark"/> can ask for besides models and shared contexts: saved records, the events of the game, its
    /// formulas and advertisements.
    /// </summary>
    static object? FindNeed(Type type)
    {
        if (type == typeof(GameEvents))
            return GameEvents.Running;
        if (type == typeof(FormulasEvaluator))
            return CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        if (type == typeof(AdsManager))
            return AdsManager.Instance;
        return typeof(StorageFrontend).IsAssignableFrom(type) ? AppServicesHost.Root?.Container.Resolve(type) : null;
    }

    /// <summary>
    /// Runs the first frames without drawing them, because the blind is closed and nobody would see them. It ends when the main menu is
    /// there, or when the player has looked at the blind for long enough.
    /// </summary>
    public static void RunUnseen(TimeSpan patience)
    {
        for (var time = Stopwatch.StartNew(); time.Elapsed < patience && !IsMenuThere; Thread.Yield())
            GameLoop.Tick(0);
        if (IsMenuThere)
            CoreHub.LoadingScreen.SceneObject.SetActive(false);   // the blind opens on the menu itself
        Graphics.DrawUnseen();
    }

    static bool IsMenuThere => CoreHub.IsGameRunning && CoreHub.States is { IsBusy: false, Current: MainMenuState };

    /// <summary>Opens a scene. One without a file is empty, such as the one between two others.</summary>
    static void OpenScene(string name)
    {
        var path = $"scenes/{name}";
        if (Assets.Exists(path))
            Assets.Template(path)?.Copy();
    }
}
