using SkiaSharp;

namespace Engine;

/// <summary>A picture that cameras draw into. <see cref="Sprite"/> always shows the latest one.</summary>
public sealed class RenderTexture : IDisposable
{
    readonly DrawContext _context = new();
    readonly Picture _picture = new();
    SKSurface _surface;
    GRContext? _card;

    public RenderTexture(int width, int height)
    {
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        _surface = MakeSurface();
        Sprite = new(_picture, Size, Size / 2, 100, default);
    }

    public int Width { get; }

    public int Height { get; }

    public Vector2 Size => new(Width, Height);

    public Sprite Sprite { get; }

    /// <summary>Whether the picture is only shown in its own size, pixel on pixel, which takes less time.</summary>
    internal bool IsExact { get; init; }

    /// <summary>Makes a lasting copy of the present picture, with its pivot at the centre.</summary>
    public Sprite ReadSprite()
    {
        using var pixels = ReadPixels();
        pixels.SetImmutable();
        var picture = new Picture();
        picture.Place(new(SKImage.FromBitmap(pixels)), new(0, 0, Width, Height), new(0, 0, Width, Height));
        return new(picture, Size, Size / 2, 100, default);
    }

    public byte[] EncodePng()
    {
        using var pixels = ReadPixels();
        using var data = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    internal SKBitmap ReadPixels()
    {
        var pixels = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        _surface.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
        return pixels;
    }

    /// <summary>Draws by hand, in pixels from the lower left corner.</summary>
    public void Draw(Action<DrawContext> paint)
    {
        Begin();
        paint(_context);
        Finish();
    }

    internal void Draw(Camera camera)
    {
        Begin();
        camera.Draw(_context);
        Finish();
    }

    /// <summary>
    /// Begins to draw on the graphics card if there is one: only it can draw pictures that lie on it, and it may have come after this
    /// texture.
    /// </summary>
    void Begin()
    {
        if (_card != Graphics.Gpu)
        {
            _surface.Dispose();
            _surface = MakeSurface();
        }
        _context.Attach(_surface.Canvas, Size);
    }

    SKSurface MakeSurface()
    {
        _card = Graphics.Gpu;
        var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        return (_card != null ? SKSurface.Create(_card, false, info) : null) ?? SKSurface.Create(info);
    }

    void Finish()
    {
        _context.Flush();
        var drawn = _surface.Snapshot();
        if (drawn != _picture.Page?.Image)   // the same one when nothing was drawn
            _picture.Place(new(drawn, isExact: IsExact), new(0, 0, Width, Height), new(0, 0, Width, Height));
    }

    public void Dispose()
    {
        _picture.Leave();
        _surface.Dispose();
    }
}
