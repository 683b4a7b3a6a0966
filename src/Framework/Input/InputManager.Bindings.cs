using System.IO;
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace SVCore;

// The actions of all controls, as the player has chosen them. A file keeps them from one run to the next.
public sealed partial class InputManager
{
    public const string InputConfigFileName = "input.cfg";

    const string LogGroup = "InputManager";
    const int MostBinds = 3;   // controls that one direction of an action keeps when another is added

    static InputConfig? _settings;

    static InputManager() => GameLoop.OnReset(static () => _settings = null);

    /// <summary>The player's bindings. The first who asks for them reads the file, and waits for the disk.</summary>
    public static InputConfig Settings => _settings ??= ReadSettings();

    static string ConfigPath => Path.Combine(DataFolders.Player, InputConfigFileName);

    /// <summary>
    /// Binds a control to an action, and to no other one. Without a name, the action loses its controls of that direction.
    /// </summary>
    /// <returns>The new element; null when there is nothing new.</returns>
    public ButtonInputElement? SetBind(InputDevice? device, InputBind bind, string elementName, bool inverted = false)
    {
        if (!bind.HasAction)
            return null;
        if (device == null)
        {
            RebuildElements();
            return null;
        }
        var binds = BindsOf(device);
        var direction = inverted ? BindDirection.Negative : BindDirection.Positive;
        ButtonInputElement? added = null;
        if (string.IsNullOrEmpty(elementName))
            binds.RemoveAll(Serves);
        else
        {
            var isBound = binds.Exists(element => Serves(element) && element.IsNamed(elementName));
            binds.RemoveAll(element => element.Action != bind.Action && element.IsNamed(elementName));
            DropOldest(binds, Serves);
            if (!isBound)
            {
                added = new(elementName, bind.Action, direction);
                binds.Add(added);
            }
        }
        RebuildElements();
        return added;

        bool Serves(ButtonInputElement element) => element.Action == bind.Action && element.Direction == direction;
    }

    /// <summary>A control of the device that has no action yet.</summary>
    public ButtonInputElement? GetBind(InputDevice? device, string elementName)
    {
        if (device == null || string.IsNullOrEmpty(elementName))
            return null;
        return BindsOf(device).Find(element => !element.HasAction && element.IsNamed(elementName));
    }

    /// <summary>Removes a control that has no action.</summary>
    public void RemoveElement(InputDevice device, string elementName)
    {
        BindsOf(device).RemoveAll(element => !element.HasAction && element.IsNamed(elementName));
        RebuildElements();
    }

    /// <summary>Gives the device its usual bindings back.</summary>
    public void DeviceReset(InputDevice device)
    {
        Settings.DeviceBinds.Remove(ActiveControllers[device]);
        RebuildElements();
    }

    /// <summary>The names of all controls of an action, for the player to read.</summary>
    public string GetActionBinds(InputActionType action)
    {
        var names = string.Join(", ", _actions[(int)action].Elements.Select(static element => element.Name));
        return names == "" ? "NONE" : names;
    }

    /// <summary>The control of the action on a device like this one, or else on any device.</summary>
    public InputElement? GetActionInfoByDevice(InputActionType action, InputDevice? device)
    {
        var elements = _actions[(int)action].Elements;
        return elements.Find(element => device != null && element.Device?.Name == device.Name) ?? elements.FirstOrDefault();
    }

    public static bool CompareControlElementName(string a, string b) =>
        string.Equals(a, b, StringComparison.InvariantCultureIgnoreCase);

    public void Save()
    {
        var path = ConfigPath;
        Settings.Write(path).ContinueWith(writing => TellSaved(path, writing.Result), TaskContinuationOptions.ExecuteSynchronously);
    }

    static void TellSaved(string path, bool isSaved)
    {
        if (isSaved)
            CoreHub.Log(AlertLevel.Notify, LogGroup, $"Bindings saved to {path}");
    }

    static InputConfig ReadSettings()
    {
        try
        {
            return InputConfig.Read(ConfigPath);
        }
        catch (Exception error)
        {
            CoreHub.Log(AlertLevel.Error, LogGroup, "Loading input config is failed - loading default data");
            CoreHub.Log(error);
            return new();
        }
    }

    List<ButtonInputElement> BindsOf(InputDevice device) => Settings.DeviceBinds[ActiveControllers[device]].Binds;

    static void DropOldest(List<ButtonInputElement> binds, Predicate<ButtonInputElement> serves)
    {
        var kept = 0;
        for (var i = binds.Count - 1; i >= 0; i--)
        {
            if (!serves(binds[i]))
                continue;
            if (kept < MostBinds)
                kept++;
            else
                binds.RemoveAt(i);
        }
    }

    void RebuildElements()
    {
        _elements = [];
        foreach (var device in ActiveControllers.Keys)
            LoadDeviceElements(device);
        DistributeElements();
    }

    void LoadDeviceElements(InputDevice device)
    {
        var key = ActiveControllers[device];
        if (!Settings.DeviceBinds.TryGetValue(key, out var bindings))
            bindings = CreateDeviceBindings(device, key);
        try
        {
            bindings.Apply(device);
        }
        catch (Exception error)
        {
            CoreHub.Log(error);
            bindings = CreateDeviceBindings(device, key);
            bindings.Apply(device);
        }
        _elements = [.. _elements, .. bindings.Binds];
    }

    static DeviceBindings CreateDeviceBindings(InputDevice device, string key)
    {
        var bindings = new DeviceBindings();
        bindings.Initialize(device);
        Settings.DeviceBinds[key] = bindings;
        return bindings;
    }

    void DistributeElements()
    {
        foreach (var action in _actions)
        {
            action.Elements.Clear();
            action.ActiveElement = null;
        }
        foreach (var element in _elements)
            _actions[(int)element.Action].Elements.Add(element);
        _buttonElements = [.. _elements.OfType<ButtonInputElement>()];
    }
}
