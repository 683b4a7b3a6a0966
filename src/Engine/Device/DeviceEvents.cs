namespace Engine;

/// <summary>
/// What the devices did since the last frame. The window fills it, and so do scripted players and tests;
/// the input system reads it in the frame's first step, after which it is empty again.
/// </summary>
public static class DeviceEvents
{
    static readonly List<DeviceEvent> _waiting = [], _reading = [];

    static DeviceEvents() => GameLoop.OnReset(() =>
    {
        _waiting.Clear();
        _reading.Clear();
        WantsText = false;
    });

    /// <summary>Whether somebody types into a field: then the system sends texts, and may show its own keyboard.</summary>
    public static bool WantsText { get; set; }

    public static void Add(DeviceEvent happened) => _waiting.Add(happened);

    /// <summary>Hands over all events that wait. The list is valid until the next call.</summary>
    public static IReadOnlyList<DeviceEvent> Take()
    {
        _reading.Clear();
        _reading.AddRange(_waiting);
        _waiting.Clear();
        return _reading;
    }
}
