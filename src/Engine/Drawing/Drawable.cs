namespace Engine;

/// <summary>
/// Whatever takes its turn when a camera draws. Lower layers come first, then lower orders,
/// then what is farther away; of equals, what was there first.
/// </summary>
public abstract class Drawable : Behaviour
{
    [Authored] int _sortingLayer, _sortingOrder;
    DrawList? _list;

    public int SortingLayer { get => _sortingLayer; set => _sortingLayer = value; }

    public int SortingOrder { get => _sortingOrder; set => _sortingOrder = value; }

    /// <summary>The box in the world that holds all that is drawn.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Draws in world space: the context's matrix takes the world to the picture.</summary>
    protected internal abstract void Draw(DrawContext context);

    /// <summary>Whether some camera's view touches it now, also where there is no window.</summary>
    public bool IsVisible
    {
        get
        {
            if (!IsActiveAndEnabled)
                return false;
            foreach (var camera in Camera.All)
                if (camera.Sees(this))
                    return true;
            return false;
        }
    }

    /// <summary>Enters the drawing. Overrides call this one.</summary>
    protected internal override void OnEnable() => Enter();

    protected internal override void OnDisable() => Leave();

    protected internal override void OnParentChanged() => Regroup();

    internal void Regroup()
    {
        if (!IsActiveAndEnabled)
            return;
        Leave();
        Enter();
    }

    /// <summary>Whether the canvas around it draws it at its place in the tree, so that it has no turn of its own.</summary>
    internal bool IsOnCanvas { get; private set; }

    void Enter()
    {
        _list = FindList();
        _list?.Add(this);
        IsOnCanvas = _list == null;
        if (IsOnCanvas)
            Transform.MarkTreeChanged();
    }

    void Leave()
    {
        _list?.Remove(this);
        if (IsOnCanvas)
            Transform.MarkTreeChanged();
        _list = null;
        IsOnCanvas = false;
    }

    DrawList? FindList()
    {
        for (var t = this is SortingGroup ? Transform.Parent : Transform; t != null; t = t.Parent)
        {
            if (t.SceneObject.Get<SortingGroup>() is { IsActiveAndEnabled: true } group)
                return group.Members;
            if (this is Renderer && t is RectTransform && t.SceneObject.Get<Canvas>() != null)
                return null;
        }
        return DrawList.World;
    }
}
