namespace Engine;

/// <summary>
/// Lays out what has changed, once a frame before drawing, or at once on request.
/// A change is laid out from the outermost group that it can affect.
/// </summary>
public static class LayoutRebuild
{
    static readonly List<Transform> _marked = [];
    static readonly HashSet<Transform> _isMarked = [];

    static LayoutRebuild() => GameLoop.OnReset(() =>
    {
        _marked.Clear();
        _isMarked.Clear();
        IsRunning = false;
    });

    /// <summary>Whether rectangles are being placed now, from the outside in.</summary>
    internal static bool IsRunning { get; private set; }

    /// <summary>Says that the wishes or the children of this rectangle have changed.</summary>
    public static void Mark(Transform place)
    {
        if (FindRoot(place) is { } root && _isMarked.Add(root))
            _marked.Add(root);
    }

    /// <summary>Lays out this rectangle and all below it now.</summary>
    public static void Now(RectTransform area)
    {
        var outer = IsRunning;
        IsRunning = true;
        try
        {
            Calculate(area, 0);
            Set(area, 0);
            Calculate(area, 1);
            Set(area, 1);
        }
        finally
        {
            IsRunning = outer;
        }
    }

    /// <summary>Lays out everything that is marked now.</summary>
    public static void All()
    {
        // Laying out can mark more (a text that changes its height): a few rounds settle it.
        for (var round = 0; round < 8 && _marked.Count > 0; round++)
        {
            _marked.Sort(static (a, b) => Depth(a) - Depth(b));
            var count = _marked.Count;
            for (var i = 0; i < count; i++)
            {
                var place = _marked[i];
                _isMarked.Remove(place);
                if (place is RectTransform { IsDestroyed: false } area && area.SceneObject.IsActive)
                    Guarded.Call(area, Now);
            }
            _marked.RemoveRange(0, count);
        }
    }

    internal static void Run()
    {
        Canvas.FitAll();
        All();
        Text.AnnounceChanges();
    }

    static Transform? FindRoot(Transform place)
    {
        var root = HasController(place) ? place : null;
        for (var t = place.Parent; t != null && HasGroup(t); t = t.Parent)
            root = t;
        return root;
    }

    static bool HasController(Transform t)
    {
        var components = t.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ILayoutController and Behaviour { Enabled: true })
                return true;
        return false;
    }

    static bool HasGroup(Transform t)
    {
        var components = t.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ILayoutController and not ILayoutSelfController and Behaviour { Enabled: true })
                return true;
        return false;
    }

    static int Depth(Transform t)
    {
        var depth = 0;
        for (var p = t.Parent; p != null; p = p.Parent)
            depth++;
        return depth;
    }

    static void Calculate(Transform t, int axis)
    {
        for (var i = 0; i < t.ChildCount; i++)
            if (t.GetChild(i).SceneObject.ActiveSelf)
                Calculate(t.GetChild(i), axis);
        var components = t.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || components[i] is Behaviour { Enabled: false })
                continue;
            if (axis == 0)
                element.CalculateLayoutHorizontal();
            else
                element.CalculateLayoutVertical();
        }
    }

    static void Set(Transform t, int axis)
    {
        Set(t, axis, self: true);
        Set(t, axis, self: false);
        for (var i = 0; i < t.ChildCount; i++)
            if (t.GetChild(i).SceneObject.ActiveSelf)
                Set(t.GetChild(i), axis);
    }

    static void Set(Transform t, int axis, bool self)
    {
        var components = t.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutController controller || components[i] is Behaviour { Enabled: false })
                continue;
            if (controller is ILayoutSelfController != self)
                continue;
            if (axis == 0)
                controller.SetLayoutHorizontal();
            else
                controller.SetLayoutVertical();
        }
    }
}
