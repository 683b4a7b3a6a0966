using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Knows who is updated in a frame, in order. Its lists hold only components that override the hook.</summary>
static class Behaviours
{
    [Flags]
    enum Hooks { None = 0, Start = 1, Fixed = 2, Update = 4, Late = 8 }

    readonly record struct Kind(Hooks Hooks, int Order);

    static readonly ConcurrentDictionary<Type, Kind> _kinds = new();
    static readonly UpdateList _fixed = new(), _update = new(), _late = new();
    static readonly List<Behaviour> _toStart = [];

    public static void Add(Behaviour b)
    {
        var kind = _kinds.GetOrAdd(b.GetType(), KindOf);
        if (!b.HasStarted)
        {
            if ((kind.Hooks & Hooks.Start) != 0)
                _toStart.Add(b);
            else
                b.HasStarted = true;
        }
        if ((kind.Hooks & Hooks.Fixed) != 0)
            _fixed.Add(b, kind.Order);
        if ((kind.Hooks & Hooks.Update) != 0)
            _update.Add(b, kind.Order);
        if ((kind.Hooks & Hooks.Late) != 0)
            _late.Add(b, kind.Order);
    }

    public static void Remove(Behaviour b)
    {
        var kind = _kinds.GetOrAdd(b.GetType(), KindOf);
        if (!b.HasStarted)
            _toStart.Remove(b);
        if ((kind.Hooks & Hooks.Fixed) != 0)
            _fixed.Remove(b);
        if ((kind.Hooks & Hooks.Update) != 0)
            _update.Remove(b);
        if ((kind.Hooks & Hooks.Late) != 0)
            _late.Remove(b);
    }

    public static void FixedUpdate() => Pass(_fixed, static b => b.OnFixedUpdate());

    public static void Update() => Pass(_update, static b => b.OnUpdate());

    public static void LateUpdate() => Pass(_late, static b => b.OnLateUpdate());

    static void Pass(UpdateList list, Action<Behaviour> hook)
    {
        StartNew();
        list.Run(hook);
    }

    static void StartNew()
    {
        // Starting one may activate others: they start in the same pass.
        for (var i = 0; i < _toStart.Count; i++)
        {
            var b = _toStart[i];
            if (b.HasStarted)
                continue;
            b.HasStarted = true;
            Guarded.Call(b, static s => s.OnStart());
        }
        _toStart.Clear();
    }

    static Kind KindOf(Type type)
    {
        var hooks = Hooks.None;
        if (Overrides(type, nameof(Behaviour.OnStart)))
            hooks |= Hooks.Start;
        if (Overrides(type, nameof(Behaviour.OnFixedUpdate)))
            hooks |= Hooks.Fixed;
        if (Overrides(type, nameof(Behaviour.OnUpdate)))
            hooks |= Hooks.Update;
        if (Overrides(type, nameof(Behaviour.OnLateUpdate)))
            hooks |= Hooks.Late;
        return new(hooks, type.GetCustomAttribute<UpdateOrderAttribute>()?.Order ?? 0);
    }

    static bool Overrides(Type type, string hook)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var t = type; t != null && t != typeof(Behaviour); t = t.BaseType)
            if (t.GetMethod(hook, any, []) is { IsVirtual: true } method && method.GetBaseDefinition().DeclaringType == typeof(Behaviour))
                return true;
        return false;
    }

    public static void Reset()
    {
        _fixed.Clear();
        _update.Clear();
        _late.Clear();
        _toStart.Clear();
    }
}

/// <summary>
/// An ordered list that may change while it runs: those who leave are skipped at once,
/// those who come take part from the next run on.
/// </summary>
sealed class UpdateList
{
    readonly record struct Entry(Behaviour? Target, int Order);

    readonly List<Entry> _entries = [];
    readonly List<Entry> _new = [];
    bool _hasGaps;
    int _running;

    public void Add(Behaviour b, int order) => _new.Add(new(b, order));

    public void Remove(Behaviour b)
    {
        for (var i = _new.Count - 1; i >= 0; i--)
        {
            if (_new[i].Target != b)
                continue;
            _new.RemoveAt(i);
            return;
        }
        for (var i = 0; i < _entries.Count; i++)
        {
            if (_entries[i].Target != b)
                continue;
            _entries[i] = default;
            _hasGaps = true;
            return;
        }
    }

    public void Run(Action<Behaviour> hook)
    {
        if (_running == 0)
            TakeChanges();
        _running++;
        for (var i = 0; i < _entries.Count; i++)
        {
            if (_entries[i].Target is { } b)
                Guarded.Call(b, hook);
        }
        _running--;
    }

    void TakeChanges()
    {
        if (_hasGaps)
            _entries.RemoveAll(static e => e.Target == null);
        _hasGaps = false;
        foreach (var entry in _new)
        {
            var at = _entries.Count;
            while (at > 0 && _entries[at - 1].Order > entry.Order)
                at--;
            _entries.Insert(at, entry);
        }
        _new.Clear();
    }

    public void Clear()
    {
        _entries.Clear();
        _new.Clear();
        _hasGaps = false;
    }
}
