using System.IO;
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Two numbers that travel with the bindings.</summary>
public sealed class InputConfigOptions
{
    public float FirstValue;
    public float SecondValue = 1;
}

/// <summary>The bindings of every device that was ever connected, by the key of the device: "Keyboard#1".</summary>
public sealed class InputConfig
{
    public InputConfigOptions Options { get; } = new();

    public Dictionary<string, DeviceBindings> DeviceBinds { get; } = [];

    /// <exception cref="Exception">The file cannot be read, or is no such file.</exception>
    public static InputConfig Read(string path)
    {
        var stored = new StoredConfig();
        JSON.Parse(File.ReadAllText(path), stored);
        var config = new InputConfig();
        JSON.Parse(stored.SettingsJson ?? "", config.Options, silent: true);
        foreach (var (key, profile) in stored.Profiles ?? [])
            config.DeviceBinds.Add(key, profile.ToBindings());
        return config;
    }

    /// <summary>Does nothing when the file holds the same already: a slow disk would keep the window open at the end.</summary>
    public void Write(string path)
    {
        var text = JSON.Serialize(new StoredConfig
        {
            Profiles = DeviceBinds.ToDictionary(static device => device.Key, static device => StoredProfile.From(device.Value)),
            SettingsJson = JSON.Serialize(Options),
        }) + Environment.NewLine;
        if (!File.Exists(path) || File.ReadAllText(path) != text)
            SafeFile.Write(path, text);
    }

    // What follows is the file: its member names must stay.

    sealed class StoredConfig
    {
        public Dictionary<string, StoredProfile>? Profiles = [];
        public string? SettingsJson;
    }

    sealed class StoredProfile
    {
        public int Version;
        public InputDeviceType Kind;
        public List<StoredButton>? Buttons = [];

        public static StoredProfile From(DeviceBindings bindings) => new()
        {
            Version = bindings.Version,
            Kind = bindings.DeviceType,
            Buttons = [.. bindings.Binds.Select(static bind => new StoredButton { Direction = bind.Direction, Action = bind.Action, ControlName = bind.Name })],
        };

        public DeviceBindings ToBindings()
        {
            var bindings = new DeviceBindings { Version = Version, DeviceType = Kind };
            bindings.Binds.AddRange((Buttons ?? []).Select(static button => Enum.IsDefined(button.Action)
                ? new ButtonInputElement(button.ControlName ?? "", button.Action, button.Direction)
                : throw new InvalidDataException($"There is no action {button.Action}.")));
            return bindings;
        }
    }

    sealed class StoredButton
    {
        public BindDirection Direction = BindDirection.Positive;
        public InputActionType Action;
        public string? ControlName;
    }
}
