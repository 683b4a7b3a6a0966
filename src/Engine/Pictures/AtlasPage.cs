using SkiaSharp;

namespace Engine;

/// <summary>One image that holds many pictures, so that they can be drawn together. It goes with the last picture that leaves it.</summary>
sealed class AtlasPage(SKImage image, Vector2? white = null) : IDisposable
{
    SKImage _image = image;
    SKShader? _shader;

    /// <summary>Pictures that lie here.</summary>
    public int Users { get; set; }

    /// <summary>A spot of plain white, for shapes without a picture. Some pages have none.</summary>
    public Vector2? White { get; } = white;

    public SKImage Image => _image;

    public SKShader Shader => _shader ??= MakeShader();

    SKShader MakeShader()
    {
        if (Graphics.Gpu is { } gpu && !_image.IsTextureBacked)
        {
            var uploaded = _image.ToTextureImage(gpu, mipmapped: true);
            _image.Dispose();
            _image = uploaded;
        }
        return _image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    public void Dispose()
    {
        _shader?.Dispose();
        _image.Dispose();
    }
}
