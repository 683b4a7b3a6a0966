using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A piece of a scene object: where it is, what it looks like, what it does.</summary>
public abstract class Component : EngineObject
{
    SceneObject? _owner;

    public SceneObject SceneObject
    {
        get => _owner ?? throw new InvalidOperationException($"{GetType().Name} is on no scene object yet.");
        internal set => _owner = value;
    }

    public Transform Transform => SceneObject.Transform;

    public override string Name
    {
        get => _owner?.Name ?? "";
        set => SceneObject.Name = value;
    }

    public T? Get<T>() where T : class => SceneObject.Get<T>();

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class
    {
        component = Get<T>();
        return component != null;
    }

    /// <summary>Finds a component on this object or the nearest above it.</summary>
    public T? GetInParents<T>(bool includeInactive = false) where T : class => SceneObject.GetInParents<T>(includeInactive);

    /// <summary>Finds the first component on this object or below it, in the order of the tree.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetInChildren<T>(includeInactive);

    public List<T> GetAllInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetAllInChildren<T>(includeInactive);

    /// <summary>Removes the component when all updates of the frame have run.</summary>
    public void Destroy() => Doomed.Add(this);

    public void DestroyNow() => SceneObject.Remove(this);

    // Every hook below runs synchronously inside the call that causes it.

    /// <summary>Called once, the first time that the object is active in a scene. Parents wake before children.</summary>
    protected internal virtual void OnWake() { }

    /// <summary>Called once when the component is destroyed, if it ever woke.</summary>
    protected internal virtual void OnDestroy() { }

    /// <summary>Called when children of this object were added, removed or put into another order.</summary>
    protected internal virtual void OnChildrenChanged() { }

    /// <summary>Called when this object, or one above it, got another parent.</summary>
    protected internal virtual void OnParentChanged() { }

    /// <summary>Called when the size of this object's rectangle changed.</summary>
    protected internal virtual void OnRectChanged() { }

    /// <summary>Called when an opacity group on this object or above it changed.</summary>
    protected internal virtual void OnGroupChanged() { }

    /// <summary>Called for every component right before it wakes.</summary>
    public static Action<Component>? Waking { get; set; }

    internal bool IsAwake { get; set; }

    internal virtual void BecomeActive()
    {
        if (IsAwake || IsEnding)
            return;
        IsAwake = true;
        if (Waking != null)
            Guarded.Call(this, Waking);
        Guarded.Call(this, static c => c.OnWake());
    }

    internal virtual void BecomeInactive() { }
}

/// <summary>Runs a component's hook so that its failure is logged and goes no further.</summary>
static class Guarded
{
    public static void Call<T>(T component, Action<T> hook) where T : Component
    {
        try
        {
            hook(component);
        }
        catch (Exception e)
        {
            Log.Exception(e, component);
        }
    }

    public static void Call<T, TArgument>(T component, TArgument argument, Action<T, TArgument> hook) where T : Component
    {
        try
        {
            hook(component, argument);
        }
        catch (Exception e)
        {
            Log.Exception(e, component);
        }
    }
}
