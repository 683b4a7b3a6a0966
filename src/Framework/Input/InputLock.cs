using System.Reactive.Disposables;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Switches all input of the player off while anybody holds the lock, without end or for some seconds. Others can also hold it through the
/// program's switch named "Input".
/// </summary>
public sealed class InputLock : IDisposable
{
    const string SwitchName = "Input", DebugCategory = "INPUT BLOCKER";

    /// <summary>Seconds for which the input may be off while it is the player's turn.</summary>
    const float Patience = 10;

    readonly InputDeviceRegistry _devices;
    readonly Dictionary<object, TimedLock> _timedLocks = [];
    readonly Dictionary<object, string> _reasons = [];   // of owners who lock for as long as something takes
    readonly List<object> _ended = [];
    readonly object _defaultOwner = new();
    readonly ManagedBooleanValue _lockValue = ManagedBooleanGroups.Get(SwitchName);
    readonly ManagedBoolean _listener;
    float _secondsInVain;   // for which it was the player's turn, and he could do nothing

    static InputLock() => GameLoop.OnReset(static () => IsPlayersTurn = null);

    public InputLock(InputDeviceRegistry devices)
    {
        _devices = devices;
        _listener = new(OnLockChanged);
        _lockValue.Register(_listener);
        foreach (var system in Scenes.FindAll<EventSystem>(includeInactive: true))
            system.SceneObject.GetOrAdd<EventSystemRegistrator>();
    }

    /// <summary>
    /// Says whether the game waits for the player. Whoever keeps him from tapping for long then, and does not say why, has forgotten his
    /// lock, and loses it.
    /// </summary>
    public static Func<bool>? IsPlayersTurn { get; set; }

    /// <summary>True while nobody holds the lock.</summary>
    public bool InputEnabled { get; private set; } = true;

    /// <param name="owner">Holds the lock only once, however often it locks. All callers without an owner count as the same one.</param>
    /// <param name="seconds">Real time after which the lock ends by itself; 0 for no end.</param>
    /// <param name="reason">Why the player has to wait, however long it takes, such as "the server changes the account".</param>
    /// <returns>Disposing it unlocks.</returns>
    public IDisposable Lock(object? owner = null, float seconds = 0, string? reason = null)
    {
        owner ??= _defaultOwner;
        if (reason != null)
            _reasons[owner] = reason;
        _lockValue.SetTrue(owner, flushRefCounter: true);
        if (seconds > 0)
        {
            if (!_timedLocks.TryGetValue(owner, out var timed))
            {
                timed = new();
                _timedLocks.Add(owner, timed);
            }
            timed.Remaining = Math.Max(timed.Remaining, seconds);
        }
        return Disposable.Create(() => Unlock(owner));
    }

    public void Unlock(object? owner = null)
    {
        owner ??= _defaultOwner;
        _reasons.Remove(owner);
        _timedLocks.Remove(owner);
        _lockValue.SetFalse(owner, ignoreRefCounter: true);
    }

    /// <summary>Takes the lock from all owners. Only a hold on the switch itself, without an owner, stays.</summary>
    public void Reset()
    {
        _reasons.Clear();
        _timedLocks.Clear();
        _lockValue.Reset(keepDefault: true);
    }

    public void Tick(float unscaledDelta)
    {
        EndTimedLocks(unscaledDelta);
        var isInVain = !InputEnabled && _reasons.Count == 0 && IsPlayersTurn?.Invoke() == true;
        _secondsInVain = isInVain ? _secondsInVain + unscaledDelta : 0;
        if (_secondsInVain < Patience)
            return;
        Prod.LogError($"The player could do nothing for {Patience} s, because of {string.Join(", ", _lockValue.GetTrueSetters())}.");
        Reset();
    }

    void EndTimedLocks(float unscaledDelta)
    {
        if (_timedLocks.Count == 0)
            return;
        foreach (var (owner, timed) in _timedLocks)
        {
            timed.Remaining -= unscaledDelta;
            if (timed.Remaining <= 0)
                _ended.Add(owner);
        }
        foreach (var owner in _ended)
            Unlock(owner);
        _ended.Clear();
    }

    /// <summary>Lists the owners of the lock, for developers who wonder why the game does not react.</summary>
    public void ShowHolders()
    {
        DebugPanel.RemoveMessages(DebugCategory);
        foreach (var holder in _lockValue.GetTrueSetters())
            DebugPanel.Log(holder.ToString() ?? "", DebugCategory, _reasons.GetValueOrDefault(holder, "LOCK"));
        foreach (var (owner, timed) in _timedLocks)
            DebugPanel.Log($"{owner} (seconds)", DebugCategory, timed.Remaining);
    }

    public void Dispose() => _lockValue.Unregister(_listener);

    void OnLockChanged(bool isLocked)
    {
        InputEnabled = !isLocked;
        if (isLocked)
            _devices.DisableAll();
        else
            _devices.EnableAll();
        EventSystem.AreKeysLocked = isLocked;
        HotkeyManager.Sleep(isLocked ? float.PositiveInfinity : 0);
    }

    sealed class TimedLock
    {
        public float Remaining;   // seconds
    }
}
