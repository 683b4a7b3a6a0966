using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Copies templates and searches trees of scene objects. <c>Spawn</c> is the one way in which templates are
/// copied: nothing on the copy runs before it is switched on.
/// </summary>
public static class SceneObjectExtensions
{
    /// <summary>Copies a template.</summary>
    /// <param name="template">A scene object or one of its components; without one nothing is copied.</param>
    /// <param name="activated">Whether the copy is switched on, whatever the template is.</param>
    public static SceneObject? Spawn(this EngineObject? template, bool activated) =>
        Spawn(template, Placement.None, activated);

    /// <summary>Copies a template. The copy has the template's place below its new parent.</summary>
    public static SceneObject? Spawn(this EngineObject? template, Transform? parent, bool activated) =>
        Spawn(template, new Placement(parent), activated);

    public static SceneObject? Spawn(this EngineObject? template, Vector3 position, Quaternion rotation, bool activated) =>
        Spawn(template, new Placement(null, position, rotation), activated);

    public static SceneObject? Spawn(
        this EngineObject? template, Vector3 position, Quaternion rotation, Transform? parent, bool activated) =>
        Spawn(template, new Placement(parent, position, rotation), activated);

    /// <summary>Copies a template, and gives the copy's component of that type, which is added when the template has none.</summary>
    public static T? Spawn<T>(this EngineObject? template, bool activated) where T : Component =>
        Spawn(template, activated).GetOrAddComponent<T>();

    /// <inheritdoc cref="Spawn{T}(EngineObject?, bool)"/>
    public static T? Spawn<T>(this EngineObject? template, Transform? parent, bool activated) where T : Component =>
        Spawn(template, parent, activated).GetOrAddComponent<T>();

    /// <inheritdoc cref="Spawn{T}(EngineObject?, bool)"/>
    public static T? Spawn<T>(this EngineObject? template, Vector3 position, Quaternion rotation, bool activated)
        where T : Component =>
        Spawn(template, position, rotation, activated).GetOrAddComponent<T>();

    /// <inheritdoc cref="Spawn{T}(EngineObject?, bool)"/>
    public static T? Spawn<T>(
        this EngineObject? template, Vector3 position, Quaternion rotation, Transform? parent, bool activated)
        where T : Component =>
        Spawn(template, position, rotation, parent, activated).GetOrAddComponent<T>();

    readonly record struct Placement(Transform? Parent, Vector3? Position = null, Quaternion Rotation = default)
    {
        public static readonly Placement None = default;

        public SceneObject Copy(SceneObject original) =>
            Position is { } position ? original.Copy(position, Rotation, Parent) : original.Copy(Parent);
    }

    static SceneObject? Spawn(EngineObject? template, Placement placement, bool activated)
    {
        if (!template.IsAlive())
            return null;
        var original = template as SceneObject ?? (template as Component)?.SceneObject;
        if (original == null)
            return null;

        bool wasActive = original.ActiveSelf;
        SceneObject copy;
        original.SetActive(false);
        try
        {
            copy = placement.Copy(original);
        }
        finally
        {
            original.SetActive(wasActive);
        }
        copy.SetActive(activated);
        return copy;
    }

    public static T? GetOrAddComponent<T>(this SceneObject? sceneObject) where T : Component =>
        sceneObject.IsAlive() ? sceneObject.GetOrAdd<T>() : null;

    public static T GetOrAddComponent<T>(this Component component) where T : Component =>
        component.SceneObject.GetOrAdd<T>();

    /// <summary>Destroys the object at the end of the frame.</summary>
    public static void Destroy(this SceneObject sceneObject) => sceneObject.Destroy();

    /// <summary>Destroys the object that the transform belongs to, at the end of the frame.</summary>
    public static void Destroy(this Transform transform) => transform.SceneObject.Destroy();

    public static void DestroyImmediate(this SceneObject sceneObject) => sceneObject.DestroyNow();

    public static void DestroyImmediate(this Transform transform) => transform.SceneObject.DestroyNow();

    /// <summary>Finds a child.</summary>
    /// <param name="name">A name, or a path of names joined with "/".</param>
    public static SceneObject? FindChildWithName(this SceneObject sceneObject, string name) => sceneObject.Find(name);

    public static T? GetComponent<T>(this SceneObject sceneObject, string childName) where T : class =>
        sceneObject.Find(childName)?.Get<T>();

    public static T? GetComponent<T>(this Component component, string childName) where T : class =>
        component.SceneObject.GetComponent<T>(childName);

    /// <summary>All objects below this one, each child followed by its own children.</summary>
    public static List<SceneObject> GetAllChildrensRecursively(this SceneObject? sceneObject)
    {
        var found = new List<SceneObject>();
        if (sceneObject.IsAlive())
            AddChildren(sceneObject.Transform, found);
        return found;
    }

    static void AddChildren(Transform parent, List<SceneObject> found)
    {
        for (int i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            found.Add(child.SceneObject);
            AddChildren(child, found);
        }
    }

    /// <summary>The names from the root down to the object, joined with "/".</summary>
    public static string GetFullPath(this SceneObject sceneObject) => sceneObject.Path;

    /// <inheritdoc cref="GetFullPath(SceneObject)"/>
    public static string GetFullPath(this Component component) => component.SceneObject.Path;

    public static void ReplaceLayerRecursively(this SceneObject sceneObject, int fromLayer, int toLayer)
    {
        if (sceneObject.Layer == fromLayer)
            sceneObject.Layer = toLayer;
        var transform = sceneObject.Transform;
        for (int i = 0; i < transform.ChildCount; i++)
            transform.GetChild(i).SceneObject.ReplaceLayerRecursively(fromLayer, toLayer);
    }

    public static void SetLayerRecursively(this SceneObject sceneObject, int layer)
    {
        sceneObject.Layer = layer;
        var transform = sceneObject.Transform;
        for (int i = 0; i < transform.ChildCount; i++)
            transform.GetChild(i).SceneObject.SetLayerRecursively(layer);
    }

    /// <summary>Finds a component on the nearest object above that has one; the object itself does not count.</summary>
    public static T? GetComponentStrictInParent<T>(this SceneObject sceneObject) where T : class =>
        sceneObject.Transform.Parent?.GetInParents<T>(includeInactive: true);

    /// <summary>The components below the object. Those below a child that carries the stop type are left out.</summary>
    public static T[] GetComponentsStrictInChildren<T>(this SceneObject sceneObject, Type stopType) where T : class
    {
        var found = new List<T>();
        AddStrictInChildren(sceneObject.Transform, stopType, found);
        return [.. found];
    }

    static void AddStrictInChildren<T>(Transform parent, Type stopType, List<T> found) where T : class
    {
        for (int i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i).SceneObject;
            if (child.Get<T>() is { } component)
                found.Add(component);
            if (child.Get(stopType) == null)
                AddStrictInChildren(child.Transform, stopType, found);
        }
    }

    /// <summary>The topmost behaviours of a kind below the component: the search does not go on below one.</summary>
    public static void GetChildInterfacedComponentRoots<T>(this Component component, List<T> list) where T : class
    {
        var parent = component.Transform;
        for (int i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            if (child.Get<T>() is { } found and Behaviour)
                list.Add(found);
            else
                child.GetChildInterfacedComponentRoots(list);
        }
    }

    /// <summary>The behaviour of a kind on the object or the nearest active one above it.</summary>
    public static T? GetInterfacedComponentInParent<T>(this SceneObject sceneObject) where T : class
    {
        var found = sceneObject.GetInParents<T>();
        return found is Behaviour ? found : null;
    }

    /// <inheritdoc cref="GetInterfacedComponentInParent{T}(SceneObject)"/>
    public static T? GetInterfacedComponentInParent<T>(this Component component) where T : class =>
        component.SceneObject.GetInterfacedComponentInParent<T>();
}
