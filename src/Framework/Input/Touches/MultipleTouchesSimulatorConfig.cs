using Engine;

namespace SVCore;

/// <summary>The settings of a tool for developers, in a file of content that has the name of the class.</summary>
public abstract class PreferencesConfig : Asset
{
    /// <summary>Loads the settings; null when there is no such file.</summary>
    public static T? Load<T>() where T : PreferencesConfig => Assets.Find<T>($"config/{typeof(T).Name}");
}

public sealed class MultipleTouchesSimulatorConfig : PreferencesConfig
{
    public const string DefaultHotkey = "<Keyboard>/F10";

    public string StartCaptureHotkey = DefaultHotkey, StopCaptureHotkey = DefaultHotkey;

    /// <summary>The least and the most frames from the release of the key to the touches.</summary>
    public Vector2 RandomFramesBeforeTouches = new(1);

    /// <summary>The least and the most frames from one finger that leaves the screen to the next.</summary>
    public Vector2 RandomFramesBetweenTouches;
}
