using System.Linq;
using Engine;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// The names under which lessons know things of windows and rooms. A layout carries the component, and its names hold only while it is
/// shown: a name never leads to something that is not there.
/// </summary>
public sealed class ContextedTags : Behaviour
{
    static readonly Dictionary<string, List<SceneObject>> _tagged = [];

    [Authored] TaggedObject[] _list = [];

    static ContextedTags() => GameLoop.OnReset(_tagged.Clear);

    /// <summary>A name and the object that has it.</summary>
    [Authored]
    public sealed class TaggedObject
    {
        /// <summary>Null names the object that carries the component.</summary>
        [Authored] public SceneObject? Object;
        [Authored] public string Tag = "";
    }

    public static void Register(string? tag, SceneObject o)
    {
        if (string.IsNullOrEmpty(tag))
            return;
        if (!_tagged.TryGetValue(tag, out var objects))
        {
            objects = [];
            _tagged.Add(tag, objects);
        }
        if (!objects.Contains(o))
            objects.Add(o);
    }

    public static void Unregister(string? tag, SceneObject o)
    {
        if (string.IsNullOrEmpty(tag) || !_tagged.TryGetValue(tag, out var objects))
            return;
        objects.Remove(o);
        if (objects.Count == 0)
            _tagged.Remove(tag);
    }

    /// <summary>The first object that came with the name. Its window may still be unseen.</summary>
    public static SceneObject? FindFirst(string tag) => Find(tag) is [var first, ..] ? first : null;

    /// <summary>All objects with the name, in the order in which they came.</summary>
    public static IReadOnlyList<SceneObject> Find(string tag) => _tagged.GetValueOrDefault(tag) ?? [];

    /// <summary>All objects with one of the names whose window can be seen, in the order of the names.</summary>
    public static IEnumerable<SceneObject> GetVisibleWindowElements(params string[] tags) =>
        tags.SelectMany(Find).Where(static o => o.IsAlive() && IsWindowSeen(o));

    public static SceneObject? GetFirstVisibleWindowElement(params string[] tags) => GetVisibleWindowElements(tags).FirstOrDefault();

    static bool IsWindowSeen(SceneObject o) =>
        o.GetInParents<BaseContext>(includeInactive: true) is { IsActivated: true } and not BaseUIContext { IsStillUnseen: true };

    protected override void OnEnable()
    {
        foreach (var tagged in _list)
            Register(tagged.Tag, tagged.Object ?? SceneObject);
    }

    protected override void OnDisable()
    {
        foreach (var tagged in _list)
            Unregister(tagged.Tag, tagged.Object ?? SceneObject);
    }
}
