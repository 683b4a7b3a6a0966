using System.IO;
using Engine;
using SVCore;

namespace Framework.Tests.Input;

/// <summary>A player's folder of its own, and an input manager that hears what the test presses.</summary>
public abstract class InputTest : FrameworkTest
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    protected InputTest()
    {
        DataFolders.Player = _folder;
        Manager = StartManager();
    }

    protected InputManager Manager { get; private set; }

    protected string ConfigFile => Path.Combine(_folder, InputManager.InputConfigFileName);

    protected static void Press(Key key) => Send(new(DeviceEventKind.KeyDown) { Key = key });

    protected static void Release(Key key) => Send(new(DeviceEventKind.KeyUp) { Key = key });

    protected static void Press(ControllerButton button) => Send(new(DeviceEventKind.ButtonDown) { Button = button });

    protected static void Send(DeviceEvent happened)
    {
        DeviceEvents.Add(happened);
        PlayFrames(1);
    }

    /// <summary>Ends the game as a player does, and starts it again.</summary>
    protected void RestartProgram()
    {
        CoreHub.Events.OnGameEngineStop.Invoke();
        GameLoop.Reset();
        Log.Written += Logged.Add;
        Manager = StartManager();
    }

    static InputManager StartManager() => new SceneObject("Input").Add<InputManager>();

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(_folder, true);
    }
}
