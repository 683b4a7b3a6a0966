namespace Engine;

/// <summary>
/// Something visible on a canvas. Its shape is built once and kept until it is marked as changed;
/// moving, fading and tinting it costs no rebuild.
/// </summary>
[Requires(typeof(RectTransform))]
public abstract class Graphic : Behaviour
{
    [Authored] Color _color = Color.White;
    [Authored] Material? _material;
    [Authored] bool _raycastTarget = true;
    readonly GraphicMesh _mesh = new();
    Canvas? _canvas;
    Color _tintFrom = Color.White, _tintTo = Color.White;
    double _tintStart;
    float _tintSeconds;
    int _canvasKnownSince = -1;
    bool _isMeshOld = true;

    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = value;
            OnColorChanged();
        }
    }

    /// <summary>Named values that change the look; none is the plain look. A copy of the material changes nobody else.</summary>
    public Material? Material
    {
        get => _material;
        set
        {
            if (_material == value)
                return;
            _material = value;
            SetMaterialDirty();
        }
    }

    /// <summary>Whether the pointer can touch the graphic.</summary>
    public bool RaycastTarget { get => _raycastTarget; set => _raycastTarget = value; }

    public RectTransform Area => (RectTransform)Transform;

    /// <summary>The nearest canvas above, or none.</summary>
    public Canvas? Canvas
    {
        get
        {
            if (_canvasKnownSince == Engine.Canvas.Generation)
                return _canvas;
            _canvasKnownSince = IsAwake ? Engine.Canvas.Generation : -1;
            _canvas = GetInParents<Canvas>(true);
            return _canvas;
        }
    }

    /// <summary>A colour on top of the graphic's own: what controls use to show their state.</summary>
    public Color Tint
    {
        get
        {
            if (_tintSeconds <= 0)
                return _tintTo;
            var phase = (float)((Time.UnscaledNow - _tintStart) / _tintSeconds);
            if (phase >= 1)
                _tintSeconds = 0;
            return Color.Lerp(_tintFrom, _tintTo, phase);
        }
    }

    /// <summary>Blends to another tint, also while the game stands still.</summary>
    public void FadeTint(Color to, float seconds)
    {
        (_tintFrom, _tintTo) = (Tint, to);
        (_tintStart, _tintSeconds) = (Time.UnscaledNow, seconds);
    }

    /// <summary>Says that the shape, its colours or its texture coordinates have changed.</summary>
    public virtual void SetVerticesDirty() => _isMeshOld = true;

    public virtual void SetMaterialDirty() { }

    /// <summary>Called when the colour has changed. It is part of the mesh, unless it is given only while drawing.</summary>
    protected virtual void OnColorChanged() => SetVerticesDirty();

    /// <summary>Says that the size that the graphic would like to have has changed.</summary>
    public virtual void SetLayoutDirty()
    {
        if (IsActiveAndEnabled)
            LayoutRebuild.Mark(Transform);
    }

    public void SetAllDirty()
    {
        SetLayoutDirty();
        SetVerticesDirty();
        SetMaterialDirty();
    }

    /// <summary>Whether all pictures of the graphic are there. Asking makes them come.</summary>
    protected virtual bool IsReady => true;

    /// <summary>
    /// Whether an object can show as a whole what it shows. Asking makes missing pictures come, also while it is transparent; where drawing
    /// waits for them anyway, none is missing.
    /// </summary>
    public static bool AreReady(SceneObject shown)
    {
        var ready = true;
        if (!Graphics.WaitsForPictures)
            foreach (var graphic in shown.GetAllInChildren<Graphic>())
                ready &= graphic.IsReady;
        return ready;
    }

    /// <summary>The sprite over which the texture coordinates of the mesh run; without one it is plain colour.</summary>
    protected virtual Sprite? MeshSprite => null;

    /// <summary>Fills the mesh, which is empty. The base makes one rectangle over the whole area.</summary>
    protected virtual void BuildMesh(GraphicMesh mesh) => mesh.AddQuad(Area.Rect, Color, new(0, 0, 1, 1));

    /// <summary>The area that is drawn, in the graphic's own space; nothing is drawn while that is out of sight.</summary>
    protected virtual Rect DrawnArea => Area.Rect;

    /// <summary>Draws the graphic in its own space. The base draws the mesh.</summary>
    protected virtual void Draw(DrawContext context)
    {
        if (_isMeshOld)
        {
            _isMeshOld = false;
            _mesh.Clear();
            BuildMesh(_mesh);
        }
        if (_mesh.VertexCount > 0)
            context.DrawMesh(MeshSprite, _mesh.Vertices, _mesh.Indices, Color.White);
    }

    /// <summary>Whether the pointer is on the shape. Asked only inside the rectangle.</summary>
    protected internal virtual bool Contains(Vector2 local) => true;

    internal bool IsIn(Rect view)
    {
        var bounds = Area.ToWorldBounds(DrawnArea);
        var (min, max) = (bounds.Min, bounds.Max);
        return max.X > view.X && min.X < view.XMax && max.Y > view.Y && min.Y < view.YMax;
    }

    internal void DrawNow(DrawContext context)
    {
        context.Shade(_material?.Saturation ?? 1, _material?.Lightness ?? 1);
        Draw(context);
    }

    protected internal override void OnEnable()
    {
        Transform.MarkTreeChanged();
        SetAllDirty();
    }

    protected internal override void OnDisable()
    {
        Transform.MarkTreeChanged();
        LayoutRebuild.Mark(Transform);
    }

    protected internal override void OnRectChanged() => SetVerticesDirty();

    protected internal override void OnParentChanged()
    {
        _canvasKnownSince = -1;
        SetAllDirty();
    }
}
