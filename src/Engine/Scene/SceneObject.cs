using System.Reflection;

namespace Engine;

/// <summary>
/// A thing in the scene: a name, a place in the tree, and components that make it what it is.
/// Activation is synchronous: the hooks of its components run inside the call that causes them.
/// </summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> _components = [];
    bool _activeSelf = true;
    int _layer;

    /// <summary>Makes an active object, in the scene unless a parent places it elsewhere.</summary>
    public SceneObject(string name = "Object", Transform? parent = null, params ReadOnlySpan<Type> components)
        : this(name, ContainsRect(components) || parent is RectTransform, inScene: parent == null)
    {
        if (parent != null)
            Transform.SetParent(parent, false);
        foreach (var type in components)
            if (!typeof(Transform).IsAssignableFrom(type))
                Add(type);
    }

    internal SceneObject(string name, bool isRect, bool inScene)
    {
        Name = name;
        Transform = isRect ? new RectTransform() : new Transform();
        Transform.SceneObject = this;
        _components.Add(Transform);
        if (!inScene)
            return;
        Scenes.AddRoot(this);
        UpdateActive();
    }

    static bool ContainsRect(ReadOnlySpan<Type> types)
    {
        foreach (var type in types)
            if (type == typeof(RectTransform))
                return true;
        return false;
    }

    public Transform Transform { get; }

    public IReadOnlyList<Component> Components => _components;

    /// <summary>The number of the layer that the object lies on, see <see cref="Layers"/>.</summary>
    public int Layer
    {
        get => _layer;
        set => _layer = value;
    }

    /// <summary>A word by which code finds this object, such as "ScreenCenter".</summary>
    public string Tag { get; set; } = "";

    /// <summary>Whether the object itself is switched on, whatever those above it are.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>Whether the object and all above it are switched on, and it is in a scene.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Whether the components were told last that the object is active.</summary>
    internal bool IsToldActive { get; private set; }

    /// <summary>Whether the object belongs to a template and not to a scene: nothing on it ever runs.</summary>
    public bool IsTemplate => !Scenes.Holds(Transform.Root.SceneObject);

    public void SetActive(bool active)
    {
        if (_activeSelf == active)
            return;
        _activeSelf = active;
        Transform.MarkTreeChanged();
        if (Transform is RectTransform)
            LayoutRebuild.Mark(Transform);
        UpdateActive();
    }

    internal void UpdateActive()
    {
        var parent = Transform.Parent?.SceneObject;
        var active = _activeSelf && !IsEnding && (parent?.IsActive ?? Scenes.Holds(this));
        // First all objects, then their hooks: who wakes finds those below it already active.
        if (active != IsActive)
            MarkActive(active);
        else if (active == IsToldActive || active && parent is { IsToldActive: false })
            return;   // it knows already, or wakes after its parent
        TellActive();
    }

    void MarkActive(bool active)
    {
        IsActive = active;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).SceneObject;
            if (child._activeSelf && child.IsActive != active)
                child.MarkActive(active);
        }
    }

    // A hook may do anything, even take its component or its object out of the list that is walked here:
    // then the walk starts anew, and those who know already are not told again.

    void TellActive()
    {
        if (IsToldActive != IsActive)
            TellComponents(IsActive);
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).SceneObject;
            if (!child._activeSelf && !child.IsToldActive)
                continue;
            child.TellActive();
            if (i >= Transform.ChildCount || Transform.GetChild(i).SceneObject != child)
                i = -1;
        }
    }

    void TellComponents(bool active)
    {
        IsToldActive = active;
        for (var i = 0; i < _components.Count && IsActive == active; i++)
        {
            var component = _components[i];
            if (active)
                component.BecomeActive();
            else
                component.BecomeInactive();
            if (i >= _components.Count || _components[i] != component)
                i = -1;
        }
    }

    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"\"{Name}\" is destroyed and takes no {type.Name}.");
        if (typeof(Transform).IsAssignableFrom(type))
            return Transform;
        var before = _components.Count;
        var component = CreateWithNeeds(type);
        for (var i = before; i < _components.Count && IsActive; i++)
            _components[i].BecomeActive();
        return component;
    }

    /// <summary>Makes a component, after those that it needs; none of them wakes yet.</summary>
    internal Component CreateWithNeeds(Type type)
    {
        foreach (var needed in type.GetCustomAttributes<RequiresAttribute>(true))
            foreach (var t in needed.Types)
                if (Get(t) == null)
                    CreateWithNeeds(t);
        return Create(type);
    }

    internal Component Create(Type type)
    {
        var component = (Component)Activator.CreateInstance(type, true)!;
        component.SceneObject = this;
        _components.Add(component);
        return component;
    }

    public T GetOrAdd<T>() where T : Component => Get<T>() ?? Add<T>();

    public T? Get<T>() where T : class
    {
        foreach (var c in _components)
            if (c is T found)
                return found;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var c in _components)
            if (type.IsInstanceOfType(c))
                return c;
        return null;
    }

    public void GetAll<T>(List<T> into) where T : class
    {
        foreach (var c in _components)
            if (c is T found)
                into.Add(found);
    }

    public List<T> GetAll<T>() where T : class
    {
        var found = new List<T>();
        GetAll(found);
        return found;
    }

    public T? GetInParents<T>(bool includeInactive = false) where T : class
    {
        for (var t = Transform; t != null; t = t.Parent)
            if ((includeInactive || t.SceneObject.IsActive) && t.SceneObject.Get<T>() is { } found)
                return found;
        return null;
    }

    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActive)
            return null;
        if (Get<T>() is { } own)
            return own;
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform.GetChild(i).SceneObject.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public List<T> GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(includeInactive, found);
        return found;
    }

    public void GetAllInChildren<T>(bool includeInactive, List<T> into) where T : class
    {
        if (!includeInactive && !IsActive)
            return;
        GetAll(into);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.GetAllInChildren(includeInactive, into);
    }

    /// <summary>Finds a child by name, or by a path of names joined with "/".</summary>
    public SceneObject? Find(string path) => Transform.Find(path)?.SceneObject;

    /// <summary>
    /// A copy of the whole tree below this object, with references inside it pointing into the copy.
    /// The copy is as active as the original; an active one has woken when the call returns.
    /// </summary>
    public SceneObject Copy(Transform? parent = null) => Copier.Copy(this, parent, null, null, null);

    /// <summary>Makes a copy at a place in the world.</summary>
    public SceneObject Copy(Vector3 position, Quaternion rotation, Transform? parent = null) =>
        Copier.Copy(this, parent, position, rotation, null);

    /// <summary>Makes a copy that is switched on or off whatever the original is.</summary>
    public SceneObject Copy(Transform? parent, bool active) => Copier.Copy(this, parent, null, null, active);

    /// <summary>Destroys the object and all below it when all updates of the frame have run, before it would be drawn again.</summary>
    public void Destroy() => Doomed.Add(this);

    /// <summary>Destroys the object when so many seconds of the game have passed: for effects that are over then.</summary>
    public async void DestroyAfter(double seconds)
    {
        await Wait.Seconds(seconds);
        Destroy();
    }

    public void DestroyNow()
    {
        if (IsEnding)
            return;
        IsEnding = true;
        _activeSelf = false;
        UpdateActive();
        DestroyTree();
        var parent = Transform.Detach();
        Transform.Scatter();
        Scenes.RemoveRoot(this);
        parent?.TellChildrenChanged();
    }

    void DestroyTree()
    {
        if (IsDestroyed)
            return;
        IsEnding = true;
        for (var i = Transform.ChildCount; --i >= 0;)
        {
            var child = Transform.GetChild(i);
            child.SceneObject.DestroyTree();
            if (i >= Transform.ChildCount || Transform.GetChild(i) != child)
                i = Transform.ChildCount;   // a hook has changed what is walked here
        }
        for (var i = 0; i < _components.Count; i++)
            End(_components[i]);
        IsDestroyed = true;
    }

    internal void Remove(Component component)
    {
        if (component.IsEnding)
            return;
        if (component is Transform)
        {
            DestroyNow();
            return;
        }
        End(component);
        _components.Remove(component);
    }

    static void End(Component component)
    {
        if (component.IsEnding)
            return;
        component.IsEnding = true;
        component.BecomeInactive();   // a hook may have destroyed it before it was told
        if (component.IsAwake)
            Guarded.Call(component, static c => c.OnDestroy());
        component.IsDestroyed = true;
    }

    /// <summary>Lets the object and all below it survive the change of scenes.</summary>
    public void KeepAcrossScenes()
    {
        Transform.SetParent(null, true);
        Scenes.Keep(this);
    }

    /// <summary>Tells the components of this object, and of those below when asked, that something changed.</summary>
    internal void Tell(Action<Component> hook, bool below)
    {
        for (var i = 0; i < _components.Count; i++)
            if (_components[i].IsAwake)
                Guarded.Call(_components[i], hook);
        if (!below)
            return;
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.Tell(hook, true);
    }

    /// <summary>The object's place: the names from the root down, joined with "/".</summary>
    public string Path => Transform.Parent is { } parent ? $"{parent.SceneObject.Path}/{Name}" : Name;
}
