using SkiaSharp;

namespace Engine;

/// <summary>An image that holds many pictures, so that they can be drawn together. It goes with the last picture that leaves it.</summary>
sealed class AtlasPage(SKImage image, Vector2? white = null, bool isExact = false) : IDisposable
{
    SKImage _image = image;
    SKShader? _shader, _shrinkingShader;
    SKShader? _litShader;
    (SKShader, SKColorFilter) _lit;   // what the lit shader was made of
    bool _isOnCard;

    /// <summary>The number of pictures that lie on this page.</summary>
    public int Users { get; set; }

    /// <summary>A spot of plain white, for shapes without a picture. Some pages have none.</summary>
    public Vector2? White { get; } = white;

    public SKImage Image => _image;

    /// <summary>Paints pictures that are drawn at about their own size.</summary>
    public SKShader Shader => FollowCard()._shader ??= MakeShader(SKMipmapMode.None);

    /// <summary>
    /// Paints pictures that are drawn much smaller. It takes twice as long, so without a graphics card a player does without.
    /// </summary>
    public SKShader ShrinkingShader =>
        FollowCard()._shrinkingShader ??= MakeShader(Graphics.IsSlow ? SKMipmapMode.None : SKMipmapMode.Linear);

    /// <summary>Paints pictures in another light; with none, as they are.</summary>
    public SKShader GetShader(bool isShrinking, SKColorFilter? light)
    {
        var plain = isShrinking ? ShrinkingShader : Shader;
        if (light == null)
            return plain;
        if (_lit != (plain, light))
        {
            _litShader?.Dispose();
            _litShader = plain.WithColorFilter(light);
            _lit = (plain, light);
        }
        return _litShader!;
    }

    SKShader MakeShader(SKMipmapMode mipmaps)
    {
        var sampling = new SKSamplingOptions(isExact ? SKFilterMode.Nearest : SKFilterMode.Linear, mipmaps);
        return _image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, sampling);
    }

    /// <summary>Brings the page to the graphics card, which may have come after it.</summary>
    AtlasPage FollowCard()
    {
        if (_isOnCard || Graphics.Gpu is not { } gpu)
            return this;
        _isOnCard = true;
        if (_image.IsTextureBacked || _image.ToTextureImage(gpu, mipmapped: true) is not { } uploaded)
            return this;
        Dispose();
        _image = uploaded;
        _litShader = null;
        _shader = null;
        _shrinkingShader = null;
        _lit = default;
        return this;
    }

    /// <summary>The alpha at a point of the page, mixed from the four pixels around it.</summary>
    public float ReadAlpha(Vector2 at)
    {
        var (x, y) = (MathF.Floor(at.X - 0.5f), MathF.Floor(at.Y - 0.5f));
        using var around = new SKBitmap(new SKImageInfo(2, 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        _image.ReadPixels(around.Info, around.GetPixels(), around.RowBytes, (int)x, (int)y);
        float Alpha(int column, int row) => around.GetPixel(column, row).Alpha / 255f;
        float Mix(float a, float b, float phase) => a + (b - a) * phase;
        var (right, down) = (at.X - 0.5f - x, at.Y - 0.5f - y);
        return Mix(Mix(Alpha(0, 0), Alpha(1, 0), right), Mix(Alpha(0, 1), Alpha(1, 1), right), down);
    }

    public void Dispose()
    {
        _litShader?.Dispose();
        _shader?.Dispose();
        _shrinkingShader?.Dispose();
        _image.Dispose();
    }
}
