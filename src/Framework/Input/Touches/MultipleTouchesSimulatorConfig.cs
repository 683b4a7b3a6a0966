using Engine;

namespace SVCore;

/// <summary>The base of the settings of developers' tools: a file of content under the name of its type.</summary>
public abstract class PreferencesConfig : Asset
{
    /// <summary>None when nobody has written them.</summary>
    public static T? Load<T>() where T : PreferencesConfig => Assets.Find<T>($"config/{typeof(T).Name}");
}

public sealed class MultipleTouchesSimulatorConfig : PreferencesConfig
{
    public const string DefaultHotkey = "<Keyboard>/F10";

    public string StartCaptureHotkey = DefaultHotkey, StopCaptureHotkey = DefaultHotkey;

    /// <summary>From the release of the key to the touches: the least and the most frames.</summary>
    public Vector2 RandomFramesBeforeTouches = new(1);

    /// <summary>From one finger that leaves to the next.</summary>
    public Vector2 RandomFramesBetweenTouches;
}
