namespace Engine;

/// <summary>
/// A component that shows a figure, in the world or in the interface. An animator on the same object or above plays on it.
/// </summary>
public interface IFigureOwner
{
    /// <summary>The figure to show. Another one starts at rest, in its first skin.</summary>
    FigureData? Data { get; set; }

    /// <summary>The skin that content chose. Code may choose another one at any time.</summary>
    string InitialSkin { get; set; }

    /// <summary>The figure at work; none while no data is set.</summary>
    Figure? Figure { get; }

    /// <summary>Plays animations by name. Leave it alone when an animator moves the figure.</summary>
    FigureTracks? Tracks { get; }
}

/// <summary>Shows a figure in the world, standing on the object's position.</summary>
public sealed class FigureRenderer : Renderer, IFigureOwner
{
    [Authored] FigureData? _figure;
    [Authored] string _skin = "", _animation = "";
    readonly LiveFigure _live = new();

    public FigureData? Data { get => _figure; set => _figure = value; }

    public string InitialSkin
    {
        get => _skin;
        set
        {
            _skin = value;
            _live.Dress(value);
        }
    }

    public Figure? Figure => _live.Get(_figure, _skin);

    public FigureTracks? Tracks => _live.GetTracks(_figure, _skin);

    public override Bounds Bounds => Transform.ToWorldBounds(Figure?.Area ?? default);

    protected internal override void OnStart() => LiveFigure.Begin(Tracks, _animation);

    protected internal override void OnUpdate() => _live.Advance(Time.Delta);

    protected override void DrawSelf(DrawContext context) => Figure?.Draw(context, Color);
}

/// <summary>
/// Shows a figure in the interface, as large as it fits into the rectangle and standing on its lower edge.
/// It also moves while the game stands still.
/// </summary>
public sealed class FigureGraphic : Graphic, IFigureOwner
{
    [Authored] FigureData? _figure;
    [Authored] string _skin = "", _animation = "";
    [Authored] bool _isUnscaled = true;
    readonly LiveFigure _live = new();

    public FigureData? Data { get => _figure; set => _figure = value; }

    public string InitialSkin
    {
        get => _skin;
        set
        {
            _skin = value;
            _live.Dress(value);
        }
    }

    public bool IsUnscaled { get => _isUnscaled; set => _isUnscaled = value; }

    public Figure? Figure => _live.Get(_figure, _skin);

    public FigureTracks? Tracks => _live.GetTracks(_figure, _skin);

    protected internal override void OnStart() => LiveFigure.Begin(Tracks, _animation);

    protected override bool IsReady => Figure is not { } figure || !Fit(figure) || figure.IsSharp;

    protected internal override void OnUpdate() => _live.Advance(_isUnscaled ? Time.UnscaledDelta : Time.Delta);

    protected override void Draw(DrawContext context)
    {
        if (Figure is not { } figure || !Fit(figure))
            return;
        var (room, area) = (Area.Rect, figure.Area);
        var scale = figure.SizeOfUnit;
        context.Push();
        var place = new Vector2(room.Center.X - area.Center.X * scale, room.Y - area.Y * scale);
        context.Transform(Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(place));
        figure.Draw(context, Color * Tint);
        context.Pop();
    }

    /// <summary>Makes the figure as large as it fits. False when it has no size.</summary>
    bool Fit(Figure figure)
    {
        var (room, area) = (Area.Rect, figure.Area);
        if (area.Width <= 0 || area.Height <= 0)
            return false;
        figure.SizeOfUnit = Math.Min(room.Width / area.Width, room.Height / area.Height);
        return true;
    }
}

/// <summary>The figure of a component, made when first needed and made anew when its data changes.</summary>
sealed class LiveFigure
{
    Figure? _figure;
    FigureTracks? _tracks;

    public Figure? Get(FigureData? data, string skin)
    {
        if (_figure?.Data == data)
            return _figure;
        _figure = data == null ? null : new Figure(data);
        _tracks = null;
        Dress(skin);
        return _figure;
    }

    public FigureTracks? GetTracks(FigureData? data, string skin) =>
        Get(data, skin) is { } figure ? _tracks ??= new FigureTracks(figure) : null;

    /// <summary>Puts a skin on the figure if it is there already.</summary>
    public void Dress(string skin)
    {
        if (skin != "")
            _figure?.SetSkin(skin);
    }

    public static void Begin(FigureTracks? tracks, string animation)
    {
        if (animation != "" && tracks != null && tracks.GetCurrent(0) == null)
            tracks.Set(0, animation, loop: true);
    }

    public void Advance(float seconds) => _tracks?.Advance(seconds);
}
