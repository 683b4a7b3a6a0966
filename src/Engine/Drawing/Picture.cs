using SkiaSharp;

namespace Engine;

/// <summary>Where the pixels of a sprite lie. They move when the picture is rasterised anew at another scale.</summary>
sealed class Picture
{
    /// <summary>None while the pixels are being made.</summary>
    public AtlasPage? Page { get; private set; }

    /// <summary>The place on the page: x, y, width, height, from the top left.</summary>
    public Vector4 Source { get; private set; }

    /// <summary>The part of the sprite that has pixels, in the sprite's own pixels. The rest is empty.</summary>
    public Rect Covered { get; private set; }

    public void Place(AtlasPage page, Vector4 source, Rect covered) => (Page, Source, Covered) = (page, source, covered);

    public void Clear() => Page = null;
}

/// <summary>One image that holds many pictures, so that they can be drawn together.</summary>
sealed class AtlasPage(SKImage image, Vector2? white)
{
    SKShader? _shader;
    SKImage? _uploaded;

    /// <summary>A spot of plain white, for shapes without a picture. Some pages have none.</summary>
    public Vector2? White { get; } = white;

    public SKImage Image => image;

    public SKShader Shader => _shader ??= MakeShader();

    SKShader MakeShader()
    {
        if (Graphics.Gpu is { } gpu && !image.IsTextureBacked) _uploaded = image.ToTextureImage(gpu, mipmapped: true);
        return (_uploaded ?? image).ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    public void Dispose()
    {
        _shader?.Dispose();
        _uploaded?.Dispose();
        image.Dispose();
    }
}
