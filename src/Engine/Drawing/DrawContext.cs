using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The way of every picture to the screen. It gathers sprites and shapes that lie on one atlas page and hands
/// them over together; whoever needs paths or text takes <see cref="Canvas"/>. Space has y upwards.
/// </summary>
public unsafe partial class DrawContext
{
    const int MostVertices = 65000;   // indices have 16 bits

    struct State
    {
        public Matrix3x2 Matrix;
        public Vector4 Tint;
        public float Saturation, Lightness;
        public int Saves;
    }

    readonly SKPaint _paint = new() { Color = SKColors.White };
    readonly Stack<State> _states = new();
    State _state = new() { Matrix = Matrix3x2.Identity, Tint = Vector4.One, Saturation = 1, Lightness = 1 };
    Vector2[] _positions = new Vector2[1024], _texture = new Vector2[1024];
    uint[] _colors = new uint[1024];
    ushort[] _indices = new ushort[1536];
    int _vertexCount, _indexCount;
    AtlasPage? _page;
    bool _isShrinking;
    SKCanvas? _canvas;

    /// <summary>The camera that draws; none for what lies over all cameras.</summary>
    public Camera? Camera { get; private set; }

    /// <summary>The size of the picture in its own pixels.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Takes the present space to the pixels of the picture, which count from the top left.</summary>
    public Matrix3x2 Matrix { get => _state.Matrix; set => _state.Matrix = value; }

    /// <summary>Every colour is multiplied by this one.</summary>
    public Color Tint { get => Color.FromVector(_state.Tint); set => _state.Tint = value.ToVector(); }

    /// <summary>Remembers matrix, tint, shade and clip until <see cref="Pop"/>.</summary>
    public void Push()
    {
        _states.Push(_state);
        _state.Saves = 0;
    }

    public void Pop()
    {
        var outer = _states.Pop();
        if (_state.Saves > 0 || _state.Saturation != outer.Saturation || _state.Lightness != outer.Lightness)
            Flush();
        for (; _state.Saves > 0; _state.Saves--)
            _canvas!.Restore();
        _state = outer;
    }

    /// <summary>Lets something draw. What it has begun ends with it, also when it fails midway.</summary>
    internal void Let<T>(T drawn, Action<T, DrawContext> draw) where T : Component
    {
        var depth = _states.Count;
        Guarded.Call(drawn, this, draw);
        while (_states.Count > depth)
            Pop();
    }

    /// <summary>Enters a space inside the present one.</summary>
    public void Transform(in Matrix3x2 inner) => _state.Matrix = inner * _state.Matrix;

    public void Transform(in Matrix4x4 inner) => Transform(new Matrix3x2(inner.M11, inner.M12, inner.M21, inner.M22, inner.M41, inner.M42));

    /// <summary>
    /// Changes how colourful and how bright everything is: 1 and 1 is as painted; a saturation of 0 is grey, a lightness of 0 black
    /// and one of 2 white.
    /// </summary>
    public void Shade(float saturation, float lightness)
    {
        if (saturation == _state.Saturation && lightness == _state.Lightness)
            return;
        Flush();
        (_state.Saturation, _state.Lightness) = (saturation, lightness);
    }

    internal SKColorFilter? ShadeFilter => Shades.Find(_state.Saturation, _state.Lightness);

    /// <summary>
    /// The canvas itself in the present space, but with y downwards, as paths and text want it: what lies at (x, y) here
    /// lies at (x, -y) there. It knows neither tint nor shade. Ask anew after drawing anything else.
    /// </summary>
    public SKCanvas Canvas
    {
        get
        {
            Flush();
            Graphics.Note<Matrix3x2>([_state.Matrix]);
            SetMatrix(Matrix3x2.CreateScale(1, -1) * _state.Matrix);
            return _canvas!;
        }
    }

    /// <summary>Lets nothing be drawn outside an area until the next <see cref="Pop"/>.</summary>
    public void Clip(Rect area)
    {
        // An upright edge between the pixels of the screen is cut off for nothing; through them, each pixel inside would have to ask.
        SaveCanvas().ClipRect(new SKRect(area.X, -area.YMax, area.XMax, -area.Y), antialias: !IsUpright);
    }

    /// <summary>Lets nothing be drawn outside a shape, which has y downwards, until the next <see cref="Pop"/>.</summary>
    public void Clip(SKPath shape) => SaveCanvas().ClipPath(shape, antialias: true);

    /// <summary>What follows is kept apart until <see cref="EndMask"/> cuts it out. Nothing of it is seen outside the area.</summary>
    public void BeginMask(Rect area) => BeginLayer(area, null);

    /// <summary>
    /// Lets what is drawn until the next <see cref="Pop"/> come onto the canvas as one picture. The smaller the area, the cheaper.
    /// </summary>
    internal void BeginLayer(Rect area, SKPaint? paint)
    {
        Canvas.SaveLayer(new SKRect(area.X, -area.YMax, area.XMax, -area.Y), paint);
        _state.Saves++;
    }

    /// <summary>
    /// Cuts out what was drawn since <see cref="BeginMask"/>: only what the sprite covers remains; without one, the area.
    /// </summary>
    public void EndMask(Sprite? mask, Rect area, float unitsPerPixel = 0)
    {
        Flush();
        _canvas!.SaveLayer(Masking);
        if (mask == null)
            Fill(area, Color.White);
        else if (unitsPerPixel > 0)
            DrawSliced(mask, area, Color.White, unitsPerPixel);
        else
            Draw(mask, area, Color.White);
        Flush();
        _canvas.Restore();
        _canvas.Restore();
        _state.Saves--;
    }

    static readonly SKPaint Masking = new() { BlendMode = SKBlendMode.DstIn };

    SKCanvas SaveCanvas()
    {
        Flush();
        _canvas!.Save();
        _state.Saves++;
        SetMatrix(Matrix3x2.CreateScale(1, -1) * _state.Matrix);
        return _canvas;
    }

    void SetMatrix(in Matrix3x2 m) => _canvas!.SetMatrix(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));

    /// <summary>Starts a picture on a canvas.</summary>
    internal void Attach(SKCanvas canvas, Vector2 size)
    {
        _canvas = canvas;
        Size = size;
        Begin(null);
    }

    /// <summary>Starts with a fresh state: the world as a camera sees it, or the pixels of the picture from the lower left.</summary>
    internal void Begin(Camera? camera)
    {
        if (_state.Saturation != 1 || _state.Lightness != 1)
            Flush();
        Camera = camera;
        _state = new()
        {
            Matrix = camera?.GetMatrix(Size) ?? new Matrix3x2(1, 0, 0, -1, 0, Size.Y),
            Tint = Vector4.One,
            Saturation = 1,
            Lightness = 1,
        };
    }

    /// <summary>Hands over what has been gathered.</summary>
    internal void Flush()
    {
        LetTextsBelow();
        SubmitFirst(_vertexCount, _indexCount);
        DrawTexts();
        _vertexCount = 0;
        _indexCount = 0;
        _page = null;
    }

    /// <summary>Hands over what has been gathered, while what follows lies on the same page.</summary>
    void FlushPage()
    {
        var page = _page;
        Flush();
        _page = page;
    }

    void SubmitFirst(int vertices, int indices)
    {
        if (indices == 0)
            return;
        Graphics.Note<Vector2>(_positions.AsSpan(0, vertices));
        Graphics.Note<Vector2>(_texture.AsSpan(0, vertices));
        Graphics.Note<uint>(_colors.AsSpan(0, vertices));
        Submit(_page, _positions.AsSpan(0, vertices), _texture, _colors, _indices.AsSpan(0, indices));
    }

    /// <summary>Draws triangles of one page. Apart from the rest so that benchmarks can listen in.</summary>
    internal virtual void Submit(
        AtlasPage? page, ReadOnlySpan<Vector2> positions, ReadOnlySpan<Vector2> texture,
        ReadOnlySpan<uint> colors, ReadOnlySpan<ushort> indices)
    {
        Graphics.Calls++;
        // What is lightened takes its tint afterwards: so a coat of ice is as blue on dark hair as on fair hair.
        var isLightened = _state.Lightness > 1;
        _paint.Shader = page?.GetShader(_isShrinking, isLightened ? ShadeFilter : null);
        _paint.ColorFilter = isLightened ? null : ShadeFilter;
        SetMatrix(Matrix3x2.Identity);
        // Pictures are mostly drawn as they are, and then no colour has to be worked out for each pixel.
        colors = colors[..positions.Length].ContainsAnyExcept(uint.MaxValue) ? colors : default;
        fixed (Vector2* p = positions, t = texture)
        fixed (uint* c = colors)
        fixed (ushort* i = indices)
        {
            var vertices = sk_vertices_make_copy(0, positions.Length, p, page == null ? null : t, c, indices.Length, i);
            sk_canvas_draw_vertices(_canvas!.Handle, vertices, SKBlendMode.Modulate, _paint.Handle);
            sk_vertices_unref(vertices);
        }
        _paint.Shader = null;   // else it would keep the page, however long nobody draws here
    }

    // The library's own wrappers take arrays of exact length and make an object a call.
    [LibraryImport("libSkiaSharp")]
    private static partial nint sk_vertices_make_copy(
        int mode, int vertexCount, Vector2* positions, Vector2* texture, uint* colors, int indexCount, ushort* indices);

    [LibraryImport("libSkiaSharp")]
    private static partial void sk_vertices_unref(nint vertices);

    [LibraryImport("libSkiaSharp")]
    private static partial void sk_canvas_draw_vertices(nint canvas, nint vertices, SKBlendMode mode, nint paint);
}
