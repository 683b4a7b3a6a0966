using System.Linq;
using Engine;

namespace SVCore;

/// <summary>How often the player's input is read.</summary>
public enum InputStepMode
{
    PerFrame = 0,

    /// <summary>Input is read with every fixed step. While the game is paused there are none, so it is read with every frame.</summary>
    FixedStep = 1,
}

/// <summary>
/// Tells what the player does: as actions, whatever device he uses, and directly as keys, fingers and the mouse. It can also lock all input
/// for a while.
/// </summary>
[UpdateOrder(-150)]
public sealed partial class InputManager : Behaviour
{
    const int PollingSteps = 3;

    readonly GamepadDevice _gamepad = new();
    InputElement[] _elements = [];
    ButtonInputElement[] _buttonElements = [];
    InputBind[] _actions = [];
    InputLock? _inputLock;
    Behaviour? _lockedInputObject;
    int _pollingFrames;

    /// <summary>Raised when a device has come or gone and its bindings are in force.</summary>
    public event Action? OnDeviceAdd, OnDeviceRemove;

    /// <summary>Every event system that can have a pointer over its interface.</summary>
    public HashSet<EventSystem> EventSystems { get; } = [];

    public InputDeviceRegistry Devices { get; } = new();

    public InputStepMode InputUpdateMode { get; set; }

    /// <summary>The name of each connected device in the bindings, with its number among those of the same name: "Keyboard#1".</summary>
    public Dictionary<InputDevice, string> ActiveControllers { get; } = [];

    /// <summary>This number rises whenever the list of connected devices changes.</summary>
    public int ControllersListGeneration { get; private set; } = -1;

    /// <summary>The kind of device that answered the last question about an action.</summary>
    public InputDeviceType LastActionDevice { get; private set; } = InputDeviceType.Unknown;

    public bool LastActionByButton { get; private set; }

    /// <summary>True from when it is set until three steps of input are over, when it ends by itself.</summary>
    public bool PollingMode
    {
        get => _pollingFrames > 0;
        set => _pollingFrames = value ? PollingSteps : 0;
    }

    public InputBind[] GetActions() => _actions;

    public InputBind GetActionInfo(InputActionType action) => _actions[(int)action];

    public InputElement? GetActionActiveBind(InputActionType action) => _actions[(int)action].ActiveElement;

    public InputDeviceType GetActionDeviceType(InputActionType action) => _actions[(int)action].ActiveDeviceType;

    public float GetAction(InputActionType action) => Ask(action).Value;

    /// <summary>True when the control of the action went down in this step.</summary>
    public bool IsActionPressed(InputActionType action) => Ask(action).ActiveElement is { IsPressed: true };

    public bool IsActionHold(InputActionType action) => Ask(action).ActiveElement is { IsHeld: true };

    public bool IsActionReleased(InputActionType action) => Ask(action).ActiveElement is { IsReleased: true };

    /// <summary>The axes of all devices that have any.</summary>
    public Dictionary<ControllerDevice, List<AxisInfo>> GetAxises() => ActiveControllers.Keys
        .OfType<ControllerDevice>()
        .Where(static device => device.Axes.Length > 0)
        .ToDictionary(static device => device, static device => AxesOf(device).ToList());

    static IEnumerable<AxisInfo> AxesOf(ControllerDevice device) =>
        device.AxisNames.Zip(device.Axes, static (name, axis) => new AxisInfo(name, axis));

    public readonly record struct AxisInfo(string Name, AxisState Axis);

    /// <summary>True while nobody has locked the input.</summary>
    public bool InputEnabled => _inputLock is not { InputEnabled: false };

    /// <inheritdoc cref="InputLock.Lock"/>
    public IDisposable Disable(object? owner = null, float seconds = 0, string? reason = null) => Lock.Lock(owner, seconds, reason);

    /// <summary>
    /// Locks the input while the player only looks on, such as when things fly to a counter. A window that opens over that gets its taps,
    /// and the lock holds again when it has gone: nobody may wait without input for what only a tap can bring.
    /// </summary>
    /// <param name="isWatched">Says in which states the player looks on.</param>
    /// <param name="reason">Why the player looks on, however long it takes.</param>
    /// <returns>Disposing it ends the lock.</returns>
    public IDisposable DisableIn(Predicate<BaseState> isWatched, object owner, string? reason = null) =>
        new WatchingLock(this, isWatched, owner, reason);

    public void Enable(object? owner = null) => Lock.Unlock(owner);

    /// <summary>Unlocks the input for everybody who has locked it.</summary>
    public void ResetInputEnabledState() => Lock.Reset();

    /// <summary>Gives the keys to one component alone, while it is active. Hotkeys rest meanwhile.</summary>
    public void LockInput(Behaviour? behaviour) => _lockedInputObject = behaviour;

    public Behaviour? GetLockedInputObject() => _lockedInputObject;

    public bool IsInputLocked() => _lockedInputObject is { IsDestroyed: false, IsActiveAndEnabled: true };

    public bool IsInputLocked(Behaviour behaviour) => behaviour == _lockedInputObject && IsInputLocked();

    /// <inheritdoc cref="InputLock.ShowHolders"/>
    public void ShowLockHolders() => _inputLock?.ShowHolders();

    InputLock Lock => _inputLock ?? throw new InvalidOperationException("The input manager has not started yet.");

    protected override void OnWake()
    {
        _inputLock = new(Devices);
        _actions = InputBind.CreateDefaultActions();
        Devices.DeviceAdded += OnDeviceAdded;
        Devices.DeviceRemoved += OnDeviceRemoved;
        Devices.DeviceRemoving += OnDeviceRemoving;
        RefreshActiveControllers();
        RebuildElements();
        CoreHub.Events.OnGameEngineStop.AddListener(this, OnEngineStop);
        Devices.Initialize();
    }

    protected override void OnUpdate()
    {
        _inputLock?.Tick(Time.UnscaledDelta);
        FollowGamepad();
        Devices.Tick();
        if (InputUpdateMode == InputStepMode.PerFrame || Time.Scale == 0)
            ProcessInput();
    }

    protected override void OnFixedUpdate()
    {
        if (InputUpdateMode == InputStepMode.FixedStep)
            ProcessInput();
    }

    protected override void OnDestroy()
    {
        _inputLock?.Dispose();
        _settings = null;   // the next manager reads them anew
    }

    void ProcessInput()
    {
        foreach (var action in _actions)
            action.Clear();
        foreach (var element in _elements)
            element.Tick();
        foreach (var button in _buttonElements)
            button.ApplyTo(_actions[(int)button.Action]);
        foreach (var action in _actions)
            action.SelectActiveElement();
        _pollingFrames = Math.Max(0, _pollingFrames - 1);
        HotkeyManager.Update(this);
    }

    InputBind Ask(InputActionType action)
    {
        var bind = _actions[(int)action];
        LastActionDevice = bind.ActiveDeviceType;
        LastActionByButton = bind.ActiveElement is ButtonInputElement;
        return bind;
    }

    void FollowGamepad()
    {
        var isThere = ActiveControllers.ContainsKey(_gamepad);
        if (Input.ControllerCount > 0 == isThere)
            return;
        if (isThere)
            Devices.Remove(_gamepad);
        else
            Devices.Add(_gamepad);
    }

    void OnDeviceAdded(int id, string lookupName)
    {
        RefreshActiveControllers();
        LoadDeviceElements(Devices.Find(id, lookupName));
        DistributeElements();
        OnDeviceAdd?.Invoke();
    }

    void OnDeviceRemoving(int id, string lookupName)
    {
        var device = Devices.Find(id, lookupName);
        _elements = Array.FindAll(_elements, element => element.Device != device);
        DistributeElements();
    }

    void OnDeviceRemoved(int id, string lookupName)
    {
        RefreshActiveControllers();
        OnDeviceRemove?.Invoke();
    }

    bool OnEngineStop()
    {
        Devices.DeviceAdded -= OnDeviceAdded;
        Devices.DeviceRemoved -= OnDeviceRemoved;
        Devices.DeviceRemoving -= OnDeviceRemoving;
        Save();
        return true;
    }

    void RefreshActiveControllers()
    {
        ControllersListGeneration++;
        ActiveControllers.Clear();
        var ofName = new Dictionary<string, int>();
        foreach (var device in Devices.DeviceList)
        {
            var number = ofName.GetValueOrDefault(device.Name) + 1;
            ofName[device.Name] = number;
            ActiveControllers[device] = $"{device.Name}#{number}";
        }
    }
}
