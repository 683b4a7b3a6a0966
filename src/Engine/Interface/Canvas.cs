namespace Engine;

public enum CanvasMode
{
    /// <summary>Lies over everything, without a camera: for tools. Windows use a camera, so that effects can stand between them.</summary>
    Overlay = 0,

    /// <summary>Fills the view of its camera.</summary>
    Camera = 1,

    /// <summary>Stands in the world where it was put.</summary>
    World = 2,
}

/// <summary>
/// The sheet on which interface elements are drawn, in the order of the tree. A canvas below another belongs to it,
/// unless it sorts itself.
/// </summary>
public sealed partial class Canvas : Drawable
{
    static readonly List<Canvas> _all = [];

    [Authored] CanvasMode _mode = CanvasMode.Camera;
    [Authored] Camera? _camera;
    [Authored] bool _overrideSorting;
    [Authored] Vector2 _referenceSize = new(1920, 1080);
    [Authored] float _referencePixelsPerUnit = 100;
    [Authored] float _planeDistance = 100;   // from its camera
    Canvas? _outer;
    int _outerKnownSince = -1;
    float _scaleFactor = 1;
    Vector2 _filledView;   // in pixels; nothing while it has never filled one

    static Canvas() => GameLoop.OnReset(_all.Clear);

    /// <summary>A number that grows when a canvas comes or goes. Graphics then look anew for the canvas that they belong to.</summary>
    internal static int Generation { get; private set; }

    /// <summary>All active canvases, nested ones included.</summary>
    public static IReadOnlyList<Canvas> All => _all;

    public CanvasMode Mode
    {
        get => Outer?.Mode ?? _mode;
        set
        {
            _mode = value;
            Fit();
        }
    }

    /// <summary>The camera that sees this canvas. Without one the main camera does.</summary>
    public Camera? Camera
    {
        get => Outer == null ? _camera : Outer.Camera;
        set
        {
            _camera = value;
            Fit();
        }
    }

    /// <summary>The camera through which the player sees the canvas now; none for an overlay.</summary>
    public Camera? ViewCamera => Mode == CanvasMode.Overlay ? null : Camera.IsAlive() ? Camera : Engine.Camera.Main;

    /// <summary>Whether a nested canvas takes its turn by its own order, and not at its place in the tree.</summary>
    public bool OverrideSorting
    {
        get => _overrideSorting;
        set
        {
            if (_overrideSorting == value)
                return;
            _overrideSorting = value;
            Transform.MarkTreeChanged();
        }
    }

    /// <summary>
    /// The size for which the content is made. All of it is visible on a screen of any shape: a wider or a higher one
    /// adds room at the sides or at the top and bottom.
    /// </summary>
    public Vector2 ReferenceSize
    {
        get => _referenceSize;
        set
        {
            _referenceSize = Vector2.Max(value, Vector2.One);
            Fit();
        }
    }

    /// <summary>The number of pixels a unit at which a sprite has its natural size on this canvas.</summary>
    public float ReferencePixelsPerUnit
    {
        get => Outer?.ReferencePixelsPerUnit ?? _referencePixelsPerUnit;
        set => _referencePixelsPerUnit = value;
    }

    /// <summary>Pixels of the screen for one unit of this canvas.</summary>
    public float ScaleFactor => Outer?.ScaleFactor ?? _scaleFactor;

    public bool IsRoot => Outer == null;

    /// <summary>The outermost canvas above, or this one.</summary>
    public Canvas Root => Outer?.Root ?? this;

    /// <summary>The canvas whose turn it is when this one is drawn: itself, unless it is nested and does not sort itself.</summary>
    public Canvas Sheet => Outer == null || _overrideSorting ? this : Outer.Sheet;

    internal bool IsSheet => Sheet == this;

    public RectTransform Area => (RectTransform)Transform;

    Canvas? Outer
    {
        get
        {
            if (_outerKnownSince == Generation)
                return _outer;
            _outerKnownSince = IsAwake ? Generation : -1;
            _outer = Transform.Parent?.SceneObject.GetInParents<Canvas>(true);
            return _outer;
        }
    }

    protected internal override void OnWake() => Generation++;

    protected internal override void OnDestroy() => Generation++;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        _all.Add(this);
        Transform.MarkTreeChanged();
        Fit();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        _all.Remove(this);
        Transform.MarkTreeChanged();
    }

    protected internal override void OnParentChanged()
    {
        _outerKnownSince = -1;
        base.OnParentChanged();
        Fit();
    }

    /// <summary>Fits the canvases of the screen to its size and to their camera.</summary>
    internal static void FitAll()
    {
        for (var i = 0; i < _all.Count; i++)
            _all[i].FollowView();
    }

    void FollowView()
    {
        var pixels = ViewCamera?.PixelSize ?? Screen.Size;
        if (_mode != CanvasMode.World)
            Fit();
        // A canvas that was put into the world while it filled the view, to be lifted over others, fills it in any other size too.
        else if (_filledView != default && _filledView != pixels)
            Fill(pixels);
        else
            return;
        _filledView = pixels;
    }

    void Fit()
    {
        if (_mode != CanvasMode.World)
            Fill(ViewCamera?.PixelSize ?? Screen.Size);
    }

    void Fill(Vector2 pixels)
    {
        if (!IsAwake || !IsRoot)
            return;
        _scaleFactor = Math.Min(pixels.X / _referenceSize.X, pixels.Y / _referenceSize.Y);
        var (center, unitsPerPixel) = (new Vector3(pixels / 2, 0), 1f);
        if (ViewCamera is { } camera)
        {
            center = camera.Transform.Position + camera.Transform.ToWorldDirection(new(0, 0, _planeDistance));
            unitsPerPixel = camera.OrthographicSize * 2 / pixels.Y;
            Area.Rotation = camera.Transform.Rotation;
        }
        Area.SizeDelta = pixels / _scaleFactor;
        Area.Pivot = new(0.5f);
        Area.LocalScale = new(_scaleFactor * unitsPerPixel);
        Area.Position = center;
    }
}
