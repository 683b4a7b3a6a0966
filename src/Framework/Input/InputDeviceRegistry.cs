using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>The devices that the game listens to, in the order in which they came.</summary>
public sealed class InputDeviceRegistry
{
    readonly List<InputDevice> _devices = [];
    readonly InputDevice _noDevice = new();

    // The following events tell the id and the lookup name of the device.

    public event Action<int, string>? DeviceAdded;

    /// <summary>Tells that a device will be removed, while it is still in the list.</summary>
    public event Action<int, string>? DeviceRemoving;

    public event Action<int, string>? DeviceRemoved;

    public IReadOnlyList<InputDevice> DeviceList => _devices;

    /// <summary>Adds the keyboard, which is always there.</summary>
    public void Initialize() => Add(new KeyboardDevice());

    public void Add(InputDevice device)
    {
        _devices.Add(device);
        DeviceAdded.TryCatchCall(device.Id, device.LookupName);
    }

    public void Remove(InputDevice device)
    {
        if (!_devices.Contains(device))
            return;
        DeviceRemoving.TryCatchCall(device.Id, device.LookupName);
        _devices.Remove(device);
        DeviceRemoved.TryCatchCall(device.Id, device.LookupName);
    }

    public void Tick()
    {
        for (var i = 0; i < _devices.Count; i++)
            _devices[i].Tick();
    }

    /// <summary>The device with this id and lookup name. When there is none, the answer is a device without controls.</summary>
    public InputDevice Find(int id, string lookupName) =>
        _devices.Find(device => device.Id == id && device.LookupName == lookupName) ?? _noDevice;

    public void Disable(InputDevice device)
    {
        if (_devices.Contains(device))
            device.OnDisabled.TryCatchCall();
    }

    /// <summary>Switches the first device with this id off.</summary>
    public void Disable(int id) => _devices.Find(device => device.Id == id)?.OnDisabled.TryCatchCall();

    /// <summary>Switches the first device with this id on.</summary>
    public void Enable(int id) => _devices.Find(device => device.Id == id)?.OnEnabled.TryCatchCall();

    public void DisableAll()
    {
        foreach (var device in _devices.ToArray())
            device.OnDisabled.TryCatchCall();
    }

    public void EnableAll()
    {
        foreach (var device in _devices.ToArray())
            device.OnEnabled.TryCatchCall();
    }
}
