namespace Engine;

/// <summary>
/// The objects that exist. One named scene is open at a time; opening another destroys all objects
/// but those that were told to survive.
/// </summary>
public static class Scenes
{
    static readonly List<SceneObject> _roots = [];
    static readonly HashSet<SceneObject> _all = [];
    static readonly HashSet<SceneObject> _kept = [];

    public static string ActiveName { get; private set; } = "";

    public static IReadOnlyList<SceneObject> Roots => _roots;

    /// <summary>Raised when the objects of a newly opened scene are awake.</summary>
    public static event Action<string>? Loaded;

    /// <summary>How the content of a scene comes about. Assets set this; a scene without content is empty.</summary>
    public static Action<string>? Open { get; set; }

    public static void Load(string name)
    {
        foreach (var root in _roots.ToArray())
            if (!_kept.Contains(root))
                root.DestroyNow();
        ActiveName = name;
        Open?.Invoke(name);
        Loaded?.Invoke(name);
    }

    /// <summary>Opens a scene in the next frame, so that what runs now can finish.</summary>
    public static async Task LoadAsync(string name)
    {
        await Wait.NextFrame();
        Load(name);
    }

    /// <summary>Finds the first active component of a type, in hierarchy order.</summary>
    public static T? Find<T>(bool includeInactive = false) where T : class
    {
        for (var i = 0; i < _roots.Count; i++)
            if (_roots[i].GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        for (var i = 0; i < _roots.Count; i++)
            _roots[i].GetAllInChildren(includeInactive, found);
        return found;
    }

    /// <summary>Finds an active object by name, or by a path from a root.</summary>
    public static SceneObject? Find(string path) => Search(o => o.IsActive && (o.Name == path || o.Path == path));

    static SceneObject? Search(Predicate<SceneObject> matches)
    {
        foreach (var root in _roots)
            if (SearchBelow(root, matches) is { } found)
                return found;
        return null;
    }

    static SceneObject? SearchBelow(SceneObject o, Predicate<SceneObject> matches)
    {
        if (matches(o))
            return o;
        for (var i = 0; i < o.Transform.ChildCount; i++)
            if (SearchBelow(o.Transform.GetChild(i).SceneObject, matches) is { } found)
                return found;
        return null;
    }

    internal static bool Holds(SceneObject root) => _all.Contains(root);

    internal static void AddRoot(SceneObject o)
    {
        if (_all.Add(o))
            _roots.Add(o);
    }

    internal static void RemoveRoot(SceneObject o)
    {
        if (!_all.Remove(o))
            return;
        _roots.Remove(o);
        _kept.Remove(o);
    }

    internal static int IndexOf(SceneObject o) => _roots.IndexOf(o);

    internal static void MoveRoot(SceneObject o, int index)
    {
        if (_roots.Remove(o))
            _roots.Insert(Math.Clamp(index, 0, _roots.Count), o);
    }

    internal static void Keep(SceneObject o) => _kept.Add(o);

    internal static void Reset()
    {
        foreach (var root in _roots.ToArray())
            root.DestroyNow();
        Doomed.Reset();
        Behaviours.Reset();
        _roots.Clear();
        _all.Clear();
        _kept.Clear();
        ActiveName = "";
        Loaded = null;
        Open = null;
    }
}
