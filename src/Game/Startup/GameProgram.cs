using Engine;
using Game.Tutorial;
using SVCore;

namespace Game.Startup;

/// <summary>Begins the game: hangs the framework into the frame and opens the scene with the root of everything.</summary>
public static class GameProgram
{
    const string MainScene = "Main";

    [DrawnAs("game")]
    public static void Start()
    {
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
