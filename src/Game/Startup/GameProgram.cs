using Engine;
using Game.Tutorial;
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
        CoreBehaviour.RegisterCoreUpdates();
        EventSystem.Gate = InputLockFilter.IsReachable;
        Scenes.Open = OpenScene;
        Scenes.Load(MainScene);
    }

    /// <summary>A scene that nobody has written is empty, such as the one between two others.</summary>
    static void OpenScene(string name)
    {
        var path = $"scenes/{name}";
        if (Assets.Exists(path))
            Assets.Template(path)?.Copy();
    }
}
