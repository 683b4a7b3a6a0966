using System.Reactive.Disposables;
using Engine;
using Game.Ui;
using SVCore;

namespace Game.Level;

/// <summary>
/// Says which objects a tap may reach while a lesson guides the player. What is said of an object holds for all below it of which
/// nothing else is said. It stops nothing itself: the interface and the room ask it what may be reached.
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

    /// <summary>There is anything that it would refuse.</summary>
    public static bool IsActive => IsExclusive || _blocked.Count > 0;

    /// <summary>The player can tap only what a lesson asks for.</summary>
    public static bool IsExclusive => _allowed.Count > 0 || IsLocked;

    /// <summary>Nothing is let through but what is allowed.</summary>
    public static bool IsLocked => _locks.Count > 0;

    /// <summary>What the interface asks. While the input is locked altogether, only what is always allowed is let through.</summary>
    public static bool IsReachable(SceneObject target) =>
        CoreHub.Core.IsAlive() && CoreHub.Input is { InputEnabled: false } ? IsAlwaysAllowed(target) : IsAllowed(target);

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

    /// <summary>Even while there is no input at all.</summary>
    public static bool IsAlwaysAllowed(SceneObject target)
    {
        if (_alwaysAllowed.Count == 0)
            return false;
        for (var t = target.Transform; t != null; t = t.Parent)
            if (_alwaysAllowed.Contains(t.SceneObject))
                return true;
        return false;
    }

    /// <summary>From now on everything else is refused. False when it was allowed already.</summary>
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

    /// <summary>Disposing the result allows everything again, also what was added later.</summary>
    public static IDisposable AllowOnly(params SceneObject[] targets)
    {
        Fill(_allowed, targets);
        return Disposable.Create(ClearAllowed);
    }

    /// <summary>Refuses only these. Disposing the result frees them, and what was blocked later.</summary>
    public static IDisposable Block(params SceneObject[] targets)
    {
        Fill(_blocked, targets);
        return Disposable.Create(ClearBlocked);
    }

    public static IDisposable LockAll()
    {
        var key = new object();
        _locks.Add(key);
        return Disposable.Create(() => _locks.Remove(key));
    }

    /// <summary>For good.</summary>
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
