using System.Reflection;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Brings keys and controller buttons to the contexts that ask for them with <see cref="GameHotkeyAttribute"/>. The newest context that
/// handles an action gets it, at most one in a frame. A context that blocks hotkeys hides all contexts below it.
/// </summary>
public static class HotkeyManager
{
    const float ActionDelay = 0.3f;   // seconds from a press to the first repeat
    const float MinDelay = 0.08f;     // seconds from one repeat to the next

    /// <summary>A hotkey of a context.</summary>
    public sealed record HotKeyAction(Action ActionEvent, InputActionType Type, string MethodName, bool Repeat);

    readonly record struct Node(BaseContext Owner, HotKeyAction HotKey);

    sealed class ActiveHotkey(InputActionType type)
    {
        public InputActionType Type { get; } = type;
        public List<Node> Nodes { get; } = [];   // the newest is the last
        public double NextActionTime { get; set; }
    }

    static readonly List<ActiveHotkey> _activeHotkeys = [];
    static readonly List<BaseContext> _ownerStack = [];   // the newest is the last
    static readonly List<InputActionType> _deadList = [];
    static int _collectionGeneration;
    static double _wakeupTime;

    static HotkeyManager() => GameLoop.OnReset(static () =>
    {
        _activeHotkeys.Clear();
        _ownerStack.Clear();
        _deadList.Clear();
        _collectionGeneration = 0;
        _wakeupTime = 0;
    });

    /// <summary>Finds the hotkeys of a context. Each context calls this once.</summary>
    public static void CollectHotkeys(BaseContext context, List<HotKeyAction> hotKeys, out bool isHotkeyBlocker, out bool isRaycastBlocker)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        hotKeys.Clear();
        var type = context.GetType();
        foreach (var method in DynamicTypesManager.GetCachedMethods(type, any))
        {
            if (method.GetParameters().Length > 0)
                continue;
            foreach (var attribute in GameHotkeyAttribute.GetAttributes(method))
                hotKeys.Add(new(method.CreateDelegate<Action>(context), attribute.ActionType, method.Name, attribute.Repeat));
        }
        isHotkeyBlocker = type.GetCustomAttribute<GameHotkeyBlockerAttribute>()?.IsBlocker ?? false;
        isRaycastBlocker = type.GetCustomAttribute<RaycastBlockerAttribute>()?.IsBlocker ?? false;
    }

    /// <summary>Makes the context the newest.</summary>
    public static void RegisterHotkeys(BaseContext owner, List<HotKeyAction> hotkeys)
    {
        if (hotkeys.Count == 0 && !owner.IsHotkeyBlocker && !owner.IsRaycastBlocker)
            return;
        UnregisterHotkeys(owner);
        _ownerStack.Add(owner);
        foreach (var hotkey in hotkeys)
        {
            var active = _activeHotkeys.Find(a => a.Type == hotkey.Type);
            if (active == null)
            {
                active = new(hotkey.Type);
                _activeHotkeys.Add(active);
            }
            active.Nodes.Add(new(owner, hotkey));
        }
        _collectionGeneration++;
    }

    public static void UnregisterHotkeys(BaseContext owner)
    {
        if (!_ownerStack.Remove(owner))
            return;
        for (var i = _activeHotkeys.Count - 1; i >= 0; i--)
        {
            var active = _activeHotkeys[i];
            active.Nodes.RemoveAll(n => n.Owner == owner);
            if (active.Nodes.Count > 0)
                continue;
            _activeHotkeys.RemoveAt(i);
            _deadList.Add(active.Type);
        }
        _collectionGeneration++;
    }

    /// <summary>True when the action has a hotkey now, or has lost its last one since the last <see cref="Update"/>.</summary>
    public static bool IsHokeyRegistered(InputActionType action) =>
        _deadList.Contains(action) || _activeHotkeys.Exists(a => a.Type == action);

    /// <summary>Ignores all hotkeys for that long. An infinite sleep ends with a call with 0 seconds.</summary>
    public static void Sleep(float seconds) => _wakeupTime = Time.UnscaledNow + seconds;

    public static bool IsSleeping() => Time.UnscaledNow < _wakeupTime;

    /// <summary>Calls the hotkeys of this frame, once the input manager knows what is pressed.</summary>
    public static void Update(InputManager input)
    {
        if (IsSleeping() || input.IsInputLocked())
            return;
        _deadList.Clear();
        var selected = EventSystem.Current?.Selected;
        // Keys of a player who writes a text, or chooses from an open list, are no hotkeys.
        if (selected?.Get<InputField>() is { IsEditing: true } || Dropdown.Opened != null)
            return;
        var selectedTakesOk = selected is { IsActive: true } && selected.Get<ISubmitHandler>() != null;
        var generation = _collectionGeneration;
        for (var i = _activeHotkeys.Count - 1; i >= 0; i--)
        {
            var active = _activeHotkeys[i];
            if (selectedTakesOk && active.Type == InputActionType.NavOk)
                continue;
            if (input.IsActionPressed(active.Type) && CallAction(active))
                return;
            if (input.IsActionHold(active.Type) && CallActionHold(active))
                return;
            if (_collectionGeneration != generation)
                return;
        }
    }

    static bool CallAction(ActiveHotkey active)
    {
        active.NextActionTime = Time.UnscaledNow + ActionDelay;
        return Call(active, repeats: false);
    }

    static bool CallActionHold(ActiveHotkey active)
    {
        if (Time.UnscaledNow <= active.NextActionTime)
            return false;
        active.NextActionTime = Time.UnscaledNow + MinDelay;
        return Call(active, repeats: true);
    }

    static bool Call(ActiveHotkey active, bool repeats)
    {
        var top = _ownerStack.FindLast(IsListening);
        for (var i = active.Nodes.Count - 1; i >= 0; i--)
        {
            var (owner, hotkey) = active.Nodes[i];
            if (top is { IsHotkeyBlocker: true } && owner != top)
                continue;
            if (!IsListening(owner) || (repeats && !hotkey.Repeat))
                continue;
            // A window that does not hear a key yet keeps it away from the windows below it.
            if (owner is not BaseUIContext window || window.Hears(active.Type))
                hotkey.ActionEvent.TryCatchCall();
            return true;
        }
        return false;
    }

    static bool IsListening(BaseContext owner) =>
        owner.IsAlive() && owner.IsHotkeysEnabled && EventSystem.IsOpen(owner.SceneObject);
}
