namespace Engine;

/// <summary>Whoever shows a figure, in the world or in the interface. An animator on the same object or above plays on it.</summary>
public interface IFigureOwner
{
    /// <summary>None while no data is set.</summary>
    Figure? Figure { get; }
}

/// <summary>Shows a figure in the world, standing on the object's position.</summary>
public sealed class FigureRenderer : Renderer, IFigureOwner
{
    [Authored] FigureData? _figure;
    [Authored] string _skin = "", _animation = "";
    Figure? _live;
    FigureTracks? _tracks;

    /// <summary>Another figure starts at rest, in its first skin.</summary>
    public FigureData? Data
    {
        get => _figure;
        set
        {
            if (_figure == value) return;
            _figure = value;
            (_live, _tracks) = (null, null);
        }
    }

    /// <summary>The skin to begin with; later ones go to the figure itself.</summary>
    public string InitialSkin { get => _skin; set => _skin = value; }

    public Figure? Figure
    {
        get
        {
            if (_live != null || _figure == null) return _live;
            _live = new Figure(_figure);
            if (_skin != "") _live.SetSkin(_skin);
            return _live;
        }
    }

    /// <summary>Plays animations by name. Leave it alone when an animator moves the figure.</summary>
    public FigureTracks? Tracks => _tracks ??= Figure is { } figure ? new FigureTracks(figure) : null;

    public override Bounds Bounds => ToWorld(Figure?.Area ?? default);

    protected internal override void OnStart()
    {
        if (_animation != "" && Tracks?.GetCurrent(0) == null) Tracks?.Set(0, _animation, loop: true);
    }

    protected internal override void OnUpdate() => _tracks?.Advance(Time.Delta);

    protected override void DrawSelf(DrawContext context) => Figure?.Draw(context, Color);
}
