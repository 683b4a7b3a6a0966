using System.Reactive.Disposables;
using Engine;
using Game.Equipment;
using SVCore;

namespace Game.Level;

/// <summary>
/// Says which objects a tap may reach while a lesson guides the player. What holds for an object also holds for its children, unless
/// something else is said of them. This class stops no taps itself: the interface and the room ask it.
/// </summary>
public static class InputLockFilter
{
    static readonly HashSet<SceneObject> _allowed = [], _blocked = [], _alwaysAllowed = [];
    static readonly HashSet<object> _locks = [];

    static InputLockFilter() => GameLoop.OnReset(static () =>
    {
        Reset();
        _alwaysAllowed.Clear();
    });

    /// <summary>True when there is anything that a tap may not reach.</summary>
    public static bool IsActive => IsExclusive || _blocked.Count > 0;

    /// <summary>True when the player can tap only what a lesson asks for.</summary>
    public static bool IsExclusive => _allowed.Count > 0 || IsLocked;

    /// <summary>True while the player can tap only what a lesson asks for, or nothing at all.</summary>
    public static bool IsPlayerLed => IsExclusive || IsInputOff;

    static bool IsInputOff => CoreHub.IsGameRunning && !CoreHub.Input.InputEnabled;

    /// <summary>True while somebody has locked everything with <see cref="LockAll"/>.</summary>
    public static bool IsLocked => _locks.Count > 0;

    /// <summary>True when a tap on the interface may reach this. While all input is off, only what is always allowed is reached.</summary>
    public static bool IsReachable(SceneObject target) => IsInputOff ? IsAlwaysAllowed(target) : IsAllowed(target);

    public static bool IsAllowed(SceneObject target)
    {
        if (!IsActive)
            return true;
        target = target.Get<EquipmentKey>()?.Equipment ?? target;
        for (var t = target.Transform; t != null; t = t.Parent)
        {
            if (_alwaysAllowed.Contains(t.SceneObject))
                return true;
            if (_blocked.Contains(t.SceneObject))
                return false;
            if (_allowed.Contains(t.SceneObject))
                return true;
        }
        return !IsExclusive;
    }

    /// <summary>True when a tap may reach this even while all input is off.</summary>
    public static bool IsAlwaysAllowed(SceneObject target)
    {
        if (_alwaysAllowed.Count == 0)
            return false;
        for (var t = target.Transform; t != null; t = t.Parent)
            if (_alwaysAllowed.Contains(t.SceneObject))
                return true;
        return false;
    }

    /// <summary>Lets taps reach this, and from now on only what is allowed. False when it was allowed already.</summary>
    public static bool Allow(SceneObject target)
    {
        target.GetOrAdd<InputLockMarker>();
        return _allowed.Add(target);
    }

    public static void Disallow(SceneObject target)
    {
        RemoveMarker(target);
        _allowed.Remove(target);
    }

    /// <summary>Lets taps reach only these. Disposing the result ends that, and all that was allowed later.</summary>
    public static IDisposable AllowOnly(params SceneObject[] targets)
    {
        Fill(_allowed, targets);
        return Disposable.Create(ClearAllowed);
    }

    /// <summary>Keeps taps from these. Disposing the result frees them, and all that was blocked later.</summary>
    public static IDisposable Block(params SceneObject[] targets)
    {
        Fill(_blocked, targets);
        return Disposable.Create(ClearBlocked);
    }

    /// <summary>Lets taps reach only what is allowed, even if that is nothing, until the result is disposed.</summary>
    public static IDisposable LockAll()
    {
        var key = new object();
        _locks.Add(key);
        return Disposable.Create(() => _locks.Remove(key));
    }

    /// <summary>Lets taps always reach these, whatever a lesson says and even while all input is off.</summary>
    public static void AddAlwaysAllowed(params SceneObject[] targets) => _alwaysAllowed.UnionWith(targets);

    public static void Reset()
    {
        ClearAllowed();
        ClearBlocked();
        _locks.Clear();
    }

    public static void ClearAllowed()
    {
        foreach (var target in _allowed)
            RemoveMarker(target);
        _allowed.Clear();
    }

    public static void ClearBlocked() => _blocked.Clear();

    public static void RemoveMarker(SceneObject target)
    {
        if (target.IsAlive())
            target.Get<InputLockMarker>()?.DestroyNow();
    }

    static void Fill(HashSet<SceneObject> set, SceneObject[] targets)
    {
        set.Clear();
        set.UnionWith(targets);
    }
}
