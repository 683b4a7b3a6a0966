using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// All hints of one kind. They are made at once and used again and again; when all are in use, the oldest one has to go.
/// A hint is free when its object is switched off, and while its user hears that it has gone.
/// </summary>
sealed class HintPool
{
    static readonly int _uiLayer = Layers.Named("UI");
    static uint _poolGeneration;

    readonly List<FloatingHint> _active;
    readonly List<FloatingHint> _released;   // spare ones, and those that are on their way out
    readonly Transform _root;

    static HintPool() => GameLoop.OnReset(static () => _poolGeneration = 0);

    public HintPool(FloatingHintDescriptor descriptor, Transform? customParent, FloatingHintManager manager)
    {
        Descriptor = descriptor;
        _root = FindRoot(customParent, manager);
        Image.PrepareAll(Template.SceneObject);
        _active = new(descriptor.PoolCount);
        _released = new(descriptor.PoolReleaseCount);
        for (var i = 0; i < descriptor.PoolCount; i++)
            _active.Add(Make());
        for (var i = 0; i < descriptor.PoolReleaseCount; i++)
            _released.Add(Make());
    }

    public FloatingHintDescriptor Descriptor { get; }

    FloatingHint Template => Descriptor.Template!;

    public bool IsAnyActive => _active.Exists(static h => IsUsed(h)) || _released.Exists(static h => IsUsed(h));

    static bool IsUsed(FloatingHint hint) => hint is { IsDestroyed: false, SceneObject.ActiveSelf: true, IsGoing: false };

    /// <summary>Kinds of the same order below one parent share their root.</summary>
    Transform FindRoot(Transform? customParent, FloatingHintManager manager)
    {
        var isInterface = Template.SceneObject.Layer == _uiLayer;
        var parent = customParent ?? (isInterface && manager.Canvas.IsAlive() ? manager.Canvas.Transform : manager.Transform);
        var name = $"[{StringTools.IntToString(Descriptor.SortingOrder)}] UIFloatingHint";
        if (parent.Find(name) is { } shared)
            return shared;
        var root = isInterface ? new SceneObject(name, parent, typeof(RectTransform)) { Layer = _uiLayer } : new SceneObject(name, parent);
        if (root.Transform is RectTransform area)
            area.Fill();
        root.Add<SortableSceneObject>().SortingOrder = (SortingOrders)Descriptor.SortingOrder;
        root.GetInParents<SceneObjectSorter>(includeInactive: true)?.Sort();
        return root.Transform;
    }

    FloatingHint Make()
    {
        var hint = Template.Spawn<FloatingHint>(_root, activated: false)!;
        hint.Descriptor = Descriptor;
        var place = hint.Transform;
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        // It wakes now and not when it is to be seen.
        hint.SceneObject.SetActive(true);
        hint.SceneObject.SetActive(false);
        return hint;
    }

    /// <summary>The next hint to show. None only when the kind has none at all.</summary>
    public FloatingHint? Get()
    {
        if (Take() is not { } hint)
            return null;
        hint.IsGoing = false;
        hint.ReturnToOrigin();   // the last user may still hear that it goes
        hint.SpawnGeneration = _poolGeneration++;
        return hint;
    }

    FloatingHint? Take()
    {
        ReplaceLost(_active);
        ReplaceLost(_released);
        if (_active.Find(static h => !IsUsed(h)) is { } free)
            return free;
        if (_released.Find(static h => !IsUsed(h)) is { } spare && _active.Count > 0)
            return Exchange(spare);
        if (Descriptor.NewAllocationsAllowed)
        {
            _active.Add(Make());
            return _active[^1];
        }
        if (_active.Count == 0)
            return null;
        // Who hears that a hint has gone may ask for another one and get the very same. Then the next one has to go.
        for (var tries = _active.Count + _released.Count; tries > 0; tries--)
        {
            var oldest = OldestOf(_released) ?? OldestOf(_active)!;
            oldest.ForceComplete();
            if (oldest.IsDestroyed)
                return Take();   // it will be replaced
            if (!IsUsed(oldest))
                return _released.Contains(oldest) ? Exchange(oldest) : oldest;
        }
        _active.Add(Make());   // they all come back
        return _active[^1];
    }

    /// <summary>The oldest hint begins to go and changes places with one that is free.</summary>
    FloatingHint Exchange(FloatingHint free)
    {
        var oldest = OldestOf(_active)!;
        (_active[_active.IndexOf(oldest)], _released[_released.IndexOf(free)]) = (free, oldest);
        // In use from now on: who hears that the oldest one goes may ask for a hint as well.
        free.IsGoing = false;
        free.SceneObject.SetActive(true);
        oldest.Release();
        return free;
    }

    static FloatingHint? OldestOf(List<FloatingHint> hints)
    {
        FloatingHint? oldest = null;
        foreach (var hint in hints)
            if (oldest == null || hint.SpawnGeneration < oldest.SpawnGeneration)
                oldest = hint;
        return oldest;
    }

    /// <summary>A hint that was attached to something is destroyed with it.</summary>
    void ReplaceLost(List<FloatingHint> hints)
    {
        for (var i = 0; i < hints.Count; i++)
            if (hints[i].IsDestroyed)
                hints[i] = Make();
    }

    public void Complete(bool includeKept)
    {
        // Who hears of it may show new ones, and those are to stay.
        foreach (var hint in _active.ToArray())
            if (!hint.IsDestroyed && (includeKept || !hint.KeepAlive))
                hint.ForceComplete();
    }

    /// <summary>Destroys all hints; those that are shown may go in their own way first.</summary>
    public void Dispose()
    {
        foreach (var hint in (FloatingHint[])[.. _released, .. _active])
        {
            if (hint.IsDestroyed)
                continue;
            if (hint.IsCompleted || !IsUsed(hint))
            {
                hint.SceneObject.Destroy();
                continue;
            }
            hint.OnComplete += static h => h.SceneObject.Destroy();
            hint.Release();
            if (!hint.IsLeaving)
                hint.ForceComplete();
        }
        _active.Clear();
        _released.Clear();
    }
}
