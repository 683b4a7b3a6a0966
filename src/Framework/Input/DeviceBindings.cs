using System.Globalization;

namespace SVCore;

/// <summary>
/// What the buttons of a device do. A device that is connected for the first time gets the usual bindings, which the player can change.
/// </summary>
public sealed class DeviceBindings
{
    public const int CurrentVersion = 1;

    static readonly (string Name, InputActionType Action)[] _keyboard =
    [
        ("W", InputActionType.NavUp),
        ("S", InputActionType.NavDown),
        ("D", InputActionType.NavRight),
        ("A", InputActionType.NavLeft),
        ("LeftArrow", InputActionType.NavLeft),
        ("RightArrow", InputActionType.NavRight),
        ("UpArrow", InputActionType.NavUp),
        ("DownArrow", InputActionType.NavDown),
        ("Space", InputActionType.NavOk),
        ("Escape", InputActionType.NavBack),
    ];

    static readonly (string Name, InputActionType Action)[] _gamepad =
    [
        ("Up", InputActionType.NavUp),
        ("Down", InputActionType.NavDown),
        ("Right", InputActionType.NavRight),
        ("Left", InputActionType.NavLeft),
        ("South", InputActionType.NavOk),
        ("East", InputActionType.NavBack),
        ("Back", InputActionType.NavBack),
        ("Start", InputActionType.Pause),
    ];

    public int Version { get; set; }

    public InputDeviceType DeviceType { get; set; } = InputDeviceType.Unknown;

    public List<ButtonInputElement> Binds { get; } = [];

    /// <summary>Prepares the bindings of a device that is connected for the first time.</summary>
    public void Initialize(InputDevice device) => Version = CurrentVersion;

    /// <summary>Connects the bindings with the controls of the device. Bindings without a control are dropped.</summary>
    public void Apply(InputDevice device)
    {
        Version = CurrentVersion;
        DeviceType = ClassifyDevice(device);
        AddDefaults();
        foreach (var bind in Binds)
        {
            bind.Device = device;
            bind.Source = device.TryGetButton(bind.Name, out var button) ? button : null;
        }
        Binds.RemoveAll(static bind => bind.Source == null || !bind.HasAction);
        device.TypeCode = ((int)DeviceType).ToString(CultureInfo.InvariantCulture);
    }

    public static InputDeviceType ClassifyDevice(InputDevice? device) => device switch
    {
        KeyboardDevice => InputDeviceType.Keyboard,
        MouseDevice => InputDeviceType.Mouse,
        ControllerDevice controller => IsWheel(controller) ? InputDeviceType.Wheel : InputDeviceType.Gamepad,
        _ => InputDeviceType.ButtonPanel,
    };

    static bool IsWheel(ControllerDevice device) =>
        Mentions(device.Name, "wheel") || Mentions(device.Name, "racing") || Mentions(device.Name, "driving")
        || Array.Exists(device.AxisNames, static axis => Mentions(axis, "wheel"));

    static bool Mentions(string name, string word) => name.Contains(word, StringComparison.OrdinalIgnoreCase);

    /// <summary>Gives each action its usual controls that has none, such as one that is younger than the player's file.</summary>
    void AddDefaults()
    {
        var defaults = DeviceType switch
        {
            InputDeviceType.Keyboard => _keyboard,
            InputDeviceType.Gamepad => _gamepad,
            _ => [],
        };
        var missing = Array.FindAll(defaults, usual => !Binds.Exists(bind => bind.Action == usual.Action));
        foreach (var (name, action) in missing)
            Binds.Add(new(name, action));
    }
}
