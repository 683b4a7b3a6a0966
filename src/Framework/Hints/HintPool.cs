using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// All hints of one kind. They are made in advance and used again and again; when all are in use, the oldest one has to go. A hint is free
/// when its object is switched off, and while it tells its user that it has gone.
/// </summary>
sealed class HintPool
{
    static readonly int _uiLayer = Layers.Named("UI");
    static uint _poolGeneration;

    readonly List<FloatingHint> _active;
    readonly List<FloatingHint> _released;   // spare hints, and those that are fading out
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

    /// <summary>The parent of the hints. Kinds with the same sorting order share it.</summary>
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
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        place.LocalScale = Vector3.One;
        // The hint wakes now, so that it costs less when it is shown.
        hint.SceneObject.SetActive(true);
        hint.SceneObject.SetActive(false);
        return hint;
    }

    /// <summary>The next hint to show. Null only when the kind has no hints at all.</summary>
    public FloatingHint? Get()
    {
        if (Take() is not { } hint)
            return null;
        hint.IsGoing = false;
        hint.ReturnToOrigin();   // a hint that is still telling its last user that it has gone has not returned yet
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
        // A listener who is told that a hint has gone may ask for another one and get the very same. Then the next one has to go.
        for (var tries = _active.Count + _released.Count; tries > 0; tries--)
        {
            var oldest = OldestOf(_released) ?? OldestOf(_active)!;
            oldest.ForceComplete();
            if (oldest.IsDestroyed)
                return Take();   // which makes a new one in its place
            if (!IsUsed(oldest))
                return _released.Contains(oldest) ? Exchange(oldest) : oldest;
        }
        _active.Add(Make());   // each hint that went was asked for again at once
        return _active[^1];
    }

    /// <summary>Lets the oldest hint fade out, and puts a free one into its place.</summary>
    FloatingHint Exchange(FloatingHint free)
    {
        var oldest = OldestOf(_active)!;
        (_active[_active.IndexOf(oldest)], _released[_released.IndexOf(free)]) = (free, oldest);
        // The free hint is in use from now on, because a listener who is told that the oldest one goes may ask for a hint as well.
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

    /// <summary>Makes new hints in place of those that were destroyed together with the object that they were attached to.</summary>
    void ReplaceLost(List<FloatingHint> hints)
    {
        for (var i = 0; i < hints.Count; i++)
            if (hints[i].IsDestroyed)
                hints[i] = Make();
    }

    public void Complete(bool includeKept)
    {
        // A copy of the list: listeners may show new hints, and those are to stay.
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
