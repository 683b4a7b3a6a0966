namespace Engine;

/// <summary>
/// Words on a canvas, with marks for colour and size, laid out in lines and drawn with an outline.
/// Its letters can be moved one by one, for texts that appear letter by letter.
/// </summary>
public class Text : Graphic, ILayoutElement
{
    static readonly List<Text> _changed = [], _announced = [];

    [Authored(Formerly = ["content"])] string _text = "";
    [Authored] TextStyle? _font;
    [Authored] float _fontSize = 36, _smallestSize = 14, _lineSpacing = 1;
    [Authored] Alignment _alignment = Alignment.MiddleCenter;
    [Authored] bool _wraps = true, _isRich = true, _fits;
    [Authored] Color? _outlineColor;
    readonly TextLayout _layout = new();
    readonly TextRuns _runs = new();
    readonly List<TextCharacter> _characters = [];
    Vector2[] _vertices = [];
    Rect _drawn;
    float _usedSize;
    bool _isReadOld = true, _isPlaceOld = true, _areVerticesOld = true, _isChangeKnown;

    static Text() => GameLoop.OnReset(() =>
    {
        _changed.Clear();
        _announced.Clear();
    });

    /// <summary>The words of the text, with their marks.</summary>
    public string Content
    {
        get => _text;
        set
        {
            value ??= "";
            if (_text == value)
                return;
            _text = value;
            SetTextDirty();
        }
    }

    /// <summary>Weight and outline, shared by many texts.</summary>
    public TextStyle Style
    {
        get => _font ?? TextStyle.Outlined;
        set
        {
            if (_font == value)
                return;
            _font = value;
            SetTextDirty();
        }
    }

    public float FontSize { get => _fontSize; set => Change(ref _fontSize, Math.Max(1, value)); }

    /// <summary>The size that is drawn: smaller than asked for when the text shrinks to fit.</summary>
    public float UsedSize
    {
        get
        {
            LayOut();
            return _usedSize;
        }
    }

    /// <summary>Whether the text shrinks until it fits the rectangle, but not below <see cref="SmallestSize"/>.</summary>
    public bool Fits { get => _fits; set => Change(ref _fits, value); }

    public float SmallestSize { get => _smallestSize; set => Change(ref _smallestSize, value); }

    /// <summary>The distance of lines; 1 is the font's own.</summary>
    public float LineSpacing { get => _lineSpacing; set => Change(ref _lineSpacing, value); }

    public Alignment Alignment { get => _alignment; set => Change(ref _alignment, value); }

    /// <summary>Whether long lines go on in the next one.</summary>
    public bool Wraps { get => _wraps; set => Change(ref _wraps, value); }

    /// <summary>Whether marks are followed, not shown.</summary>
    public bool IsRich { get => _isRich; set => Change(ref _isRich, value); }

    /// <summary>The colour of the outline: the style's, unless this text has one of its own.</summary>
    public Color OutlineColor { get => _outlineColor ?? Style.OutlineColor; set => _outlineColor = value; }

    internal OutlineEffect? OutlineEffect { get; set; }

    /// <summary>Called when the text was changed and is about to be drawn.</summary>
    public event Action<Text>? Rendering;

    /// <summary>The size of the whole text in one piece, or in a given width.</summary>
    public Vector2 GetPreferredSize(float width = float.PositiveInfinity)
    {
        Read();
        _isPlaceOld = true;
        return _layout.BreakEvenly(_fontSize, width);
    }

    /// <summary>All characters but the marks, in order.</summary>
    public IReadOnlyList<TextCharacter> Characters
    {
        get
        {
            FillVertices();
            return _characters;
        }
    }

    /// <summary>
    /// Four corners for every visible character: lower left, upper left, upper right, lower right, in the text's own space.
    /// After writing them, call <see cref="ApplyVertices"/>.
    /// </summary>
    public Span<Vector2> Vertices
    {
        get
        {
            FillVertices();
            return _vertices;
        }
    }

    /// <summary>Draws each character where its corners are now, until the text is laid out anew.</summary>
    public void ApplyVertices() => _runs.Move(_layout, _usedSize, Area.Rect, _vertices);

    /// <summary>Puts everything back to its place, now.</summary>
    public void Rebuild()
    {
        SetTextDirty();
        FillVertices();
    }

    /// <summary>Where a character stands: the caret goes there. The end of the text is a place too.</summary>
    internal Vector2 PlaceOf(int index, out float lineHeight)
    {
        LayOut();
        lineHeight = _usedSize * 1.25f;
        return _layout.PlaceOf(index, _usedSize) * new Vector2(1, -1) + new Vector2(Area.Rect.X, Area.Rect.YMax);
    }

    internal int IndexAt(Vector2 local)
    {
        LayOut();
        return _layout.IndexAt((local - new Vector2(Area.Rect.X, Area.Rect.YMax)) * new Vector2(1, -1), _usedSize, _text.Length);
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetTextDirty();
    }

    void SetTextDirty()
    {
        _isReadOld = true;
        SetVerticesDirty();
        SetLayoutDirty();
    }

    protected override void OnColorChanged() { }

    public override void SetVerticesDirty()
    {
        _isPlaceOld = _areVerticesOld = true;
        if (_isChangeKnown || !IsAwake)
            return;
        _isChangeKnown = true;
        _changed.Add(this);
    }

    /// <summary>Tells who waits for it that changed texts are about to be drawn.</summary>
    internal static void AnnounceChanges()
    {
        if (_changed.Count == 0)
            return;
        _announced.AddRange(_changed);
        _changed.Clear();
        foreach (var text in _announced)
        {
            text._isChangeKnown = false;
            if (text.Rendering != null && text.IsActiveAndEnabled)
                Guarded.Call(text, static t => t.Rendering?.Invoke(t));
        }
        _announced.Clear();
    }

    void Read()
    {
        if (!_isReadOld)
            return;
        _isReadOld = false;
        _layout.LineSpacing = _lineSpacing;
        _layout.Read(_text, Style.Weight, _fontSize, _isRich);
    }

    void LayOut()
    {
        Read();
        if (!_isPlaceOld)
            return;
        _isPlaceOld = false;
        var size = Area.Rect.Size;
        _usedSize = _fits ? _layout.Fit(Math.Min(_smallestSize, _fontSize), _fontSize, size, _wraps) : _fontSize;
        var whole = _layout.BreakEvenly(_usedSize, _wraps ? size.X : float.PositiveInfinity);
        var placed = _layout.Place(_usedSize, size, _alignment, whole);
        var rim = _usedSize * (0.2f + Style.OutlineWidth);
        _drawn = new(Area.Rect.X + placed.X - rim, Area.Rect.YMax - placed.YMax - rim, placed.Width + rim * 2, placed.Height + rim * 2);
        _runs.MarkOld();
    }

    void FillVertices()
    {
        LayOut();
        if (!_areVerticesOld)
            return;
        _areVerticesOld = false;
        _characters.Clear();
        var count = 0;
        foreach (ref readonly var letter in _layout.Letters)
        {
            _characters.Add(new(letter.Character, !letter.IsBlank, count * 4));
            if (!letter.IsBlank)
                count++;
        }
        if (_vertices.Length != count * 4)
            _vertices = new Vector2[count * 4];
        TextRuns.FillCorners(_layout, _usedSize, Area.Rect, _vertices);
    }

    protected override Rect DrawnArea
    {
        get
        {
            LayOut();
            return _drawn;
        }
    }

    protected override void Draw(DrawContext context)
    {
        if (_text.Length == 0)
            return;
        LayOut();
        _runs.Draw(context, _layout, _usedSize, Area.Rect, Color, Style.OutlineWidth, OutlineColor, OutlineEffect);
    }

    protected internal override void OnDestroy() => _runs.Dispose();

    public virtual float MinWidth => 0;
    public virtual float MinHeight => 0;
    public virtual float PreferredWidth => GetPreferredSize().X;
    public virtual float PreferredHeight => GetPreferredSize(_wraps ? Area.Rect.Width : float.PositiveInfinity).Y;
    public virtual float FlexibleWidth => -1;
    public virtual float FlexibleHeight => -1;
    public virtual int LayoutPriority => 0;
}
