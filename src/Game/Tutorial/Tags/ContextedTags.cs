using System.Linq;
using Engine;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// The names under which lessons know things of windows and rooms. A layout carries the component and tells them while it is shown, so
/// that a name never leads to something that is not there.
/// </summary>
public sealed class ContextedTags : Behaviour
{
    static readonly Dictionary<string, List<SceneObject>> _tagged = [];

    [Authored] TaggedObject[] _list = [];

    static ContextedTags() => GameLoop.OnReset(_tagged.Clear);

    /// <summary>Without a name of its own, it is the object that carries the component.</summary>
    [Authored]
    public sealed class TaggedObject
    {
        [Authored] public SceneObject? Object;
        [Authored] public string Tag = "";
    }

    public static void Register(string? tag, SceneObject o)
    {
        if (string.IsNullOrEmpty(tag))
            return;
        if (!_tagged.TryGetValue(tag, out var objects))
            _tagged.Add(tag, objects = []);
        if (!objects.Contains(o))
            objects.Add(o);
    }

    public static void Unregister(string? tag, SceneObject o)
    {
        if (!string.IsNullOrEmpty(tag) && _tagged.TryGetValue(tag, out var objects) && objects.Remove(o) && objects.Count == 0)
            _tagged.Remove(tag);
    }

    /// <summary>The one that was shown first, whether it can be seen or not.</summary>
    public static SceneObject? FindFirst(string tag) => Find(tag) is [var first, ..] ? first : null;

    public static IReadOnlyList<SceneObject> Find(string tag) => _tagged.GetValueOrDefault(tag) ?? [];

    /// <summary>Only those whose window can be seen, in the order of the tags.</summary>
    public static IEnumerable<SceneObject> GetVisibleWindowElements(params string[] tags) =>
        tags.SelectMany(Find).Where(static o => o.IsAlive() && o.GetInParents<BaseContext>(includeInactive: true) is { IsActivated: true } and not BaseUIContext { IsStillUnseen: true });

    public static SceneObject? GetFirstVisibleWindowElement(params string[] tags) => GetVisibleWindowElements(tags).FirstOrDefault();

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
