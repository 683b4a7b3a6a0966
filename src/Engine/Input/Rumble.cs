namespace Engine;

/// <summary>
/// Moves the motors of the controller that the player holds. One that lies on the table while he plays with mouse, keys or fingers stays
/// still.
/// </summary>
public static class Rumble
{
    const float Deflection = 0.5f;   // of a stick that is moved on purpose

    static int? _held;

    static Rumble() => GameLoop.OnReset(static () => _held = null);

    /// <summary>Starts the motors. Set by the window: which controller, how strongly from 0 to 1, for how many seconds.</summary>
    public static Action<int, float, float>? Motors { get; set; }

    public static bool IsAvailable => _held != null && Motors != null;

    /// <summary>Whether the player uses that controller, and has touched nothing else since.</summary>
    internal static bool IsHeld(int controller) => _held == controller;

    /// <summary>Shakes the controller, in place of what it is playing; without strength the motors stop.</summary>
    public static void Play(float strength, float seconds)
    {
        if (_held is { } controller)
            Motors?.Invoke(controller, Math.Clamp(strength, 0, 1), seconds);
    }

    internal static void Note(in DeviceEvent e) => _held = e.Kind switch
    {
        DeviceEventKind.ButtonDown => e.Code,
        DeviceEventKind.StickMoved when e.Position.Length() > Deflection => e.Code,
        DeviceEventKind.MouseDown or DeviceEventKind.TouchDown or DeviceEventKind.KeyDown or DeviceEventKind.ControllerRemoved => null,
        _ => _held,
    };
}
