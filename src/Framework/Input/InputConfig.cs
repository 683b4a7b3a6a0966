using System.IO;
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Two numbers that are stored together with the bindings.</summary>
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

    /// <summary>Reads the file; where there is none, nothing was ever bound.</summary>
    /// <exception cref="Exception">The file cannot be read, or has other content.</exception>
    public static InputConfig Read(string path)
    {
        var stored = new StoredConfig();
        if (SafeFile.ReadText(path) is { } text)
            JSON.Parse(text, stored);
        var config = new InputConfig();
        JSON.Parse(stored.SettingsJson ?? "", config.Options, silent: true);
        foreach (var (key, profile) in stored.Profiles ?? [])
            config.DeviceBinds.Add(key, profile.ToBindings());
        return config;
    }

    /// <inheritdoc cref="DiskWriter.Change" path="/returns"/>
    public Task<bool> Write(string path)
    {
        var text = JSON.Serialize(new StoredConfig
        {
            Profiles = DeviceBinds.ToDictionary(static device => device.Key, static device => StoredProfile.From(device.Value)),
            SettingsJson = JSON.Serialize(Options),
        }) + Environment.NewLine;
        return DiskWriter.Write(path, text);
    }

    // The classes below are the content of the file, so their member names must stay.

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
            Buttons = [.. bindings.Binds.Select(StoredButton.From)],
        };

        public DeviceBindings ToBindings()
        {
            var bindings = new DeviceBindings { Version = Version, DeviceType = Kind };
            bindings.Binds.AddRange((Buttons ?? []).Select(static button => button.ToElement()));
            return bindings;
        }
    }

    sealed class StoredButton
    {
        public BindDirection Direction = BindDirection.Positive;
        public InputActionType Action;
        public string? ControlName;

        public static StoredButton From(ButtonInputElement bind) => new()
        {
            Direction = bind.Direction,
            Action = bind.Action,
            ControlName = bind.Name,
        };

        public ButtonInputElement ToElement()
        {
            if (!Enum.IsDefined(Action))
                throw new InvalidDataException($"There is no action {Action}.");
            return new(ControlName ?? "", Action, Direction);
        }
    }
}
