using System.Threading;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Brings pages of pictures to the graphics card from other threads, together with their smaller copies. On the window's thread
/// a large page would hold up a frame for a tenth of a second.
/// </summary>
sealed unsafe class CardLoader : IDisposable
{
    const uint Texture2D = 0x0DE1, Rgba = 0x1908, Rgba8 = 0x8058, Bytes = 0x1401;

    /// <summary>Rows handed over in one call. The card's driver may let frames wait for that long.</summary>
    const int RowsAtOnce = 256;

    readonly Lock _gate = new();
    readonly SDL_Window* _window;   // never seen: two threads cannot share one
    SDL_GLContextState* _context;   // none after the end
    readonly delegate* unmanaged<int, uint*, void> _makeTextures, _deleteTextures;
    readonly delegate* unmanaged<uint, uint, void> _bind;
    readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> _makeLevel, _writeRows;
    readonly delegate* unmanaged<uint, int, uint, int, int, void> _makeLevels;   // some cards' drivers have only the older way
    readonly delegate* unmanaged<uint> _takeError;
    readonly delegate* unmanaged<void> _finish;

    /// <param name="window">The one that shows the pictures; it is being drawn on.</param>
    /// <param name="card">What it is drawn with.</param>
    public CardLoader(SDL_Window* window, SDL_GLContextState* card)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        _window = SDL_CreateWindow("", 1, 1, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (_window != null)
            _context = SDL_GL_CreateContext(_window);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
        SDL_GL_MakeCurrent(window, card);
        _makeTextures = (delegate* unmanaged<int, uint*, void>)SDL_GL_GetProcAddress("glGenTextures");
        _deleteTextures = (delegate* unmanaged<int, uint*, void>)SDL_GL_GetProcAddress("glDeleteTextures");
        _bind = (delegate* unmanaged<uint, uint, void>)SDL_GL_GetProcAddress("glBindTexture");
        _makeLevel = (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)SDL_GL_GetProcAddress("glTexImage2D");
        _makeLevels = (delegate* unmanaged<uint, int, uint, int, int, void>)SDL_GL_GetProcAddress("glTexStorage2D");
        _writeRows = (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)SDL_GL_GetProcAddress("glTexSubImage2D");
        _takeError = (delegate* unmanaged<uint>)SDL_GL_GetProcAddress("glGetError");
        _finish = (delegate* unmanaged<void>)SDL_GL_GetProcAddress("glFinish");
    }

    /// <summary>Brings an image to the card, from any thread. The image's own pixels are used up.</summary>
    /// <returns>The card's name for the picture, or 0: then the image is as it was.</returns>
    public uint Upload(SKImage image)
    {
        using var pixels = image.PeekPixels();
        lock (_gate)
        {
            if (_context == null || !SDL_GL_MakeCurrent(_window, _context))
                return 0;
            var texture = Upload((uint*)pixels.GetPixels(), pixels.Width, pixels.Height);
            SDL_GL_MakeCurrent(null, null);
            return texture;
        }
    }

    uint Upload(uint* pixels, int width, int height)
    {
        uint texture;
        _makeTextures(1, &texture);
        _bind(Texture2D, texture);
        Reserve(width, height);
        if (_takeError() != 0)
        {
            _deleteTextures(1, &texture);
            return 0;
        }
        for (var level = 0; ; level++)
        {
            for (var row = 0; row < height; row += RowsAtOnce)
                _writeRows(Texture2D, level, 0, row, width, Math.Min(RowsAtOnce, height - row), Rgba, Bytes, pixels + (long)row * width);
            if (width == 1 && height == 1)
                break;
            (width, height) = Halve(pixels, width, height);
        }
        _bind(Texture2D, 0);
        _finish();   // before another thread draws with it
        return texture;
    }

    /// <summary>
    /// Reserves the card's memory for the image and all of its smaller copies, which otherwise costs time in the first frame with them.
    /// </summary>
    void Reserve(int width, int height)
    {
        var levels = 1 + BitOperations.Log2((uint)Math.Max(width, height));
        if (_makeLevels != null)
            _makeLevels(Texture2D, levels, Rgba8, width, height);
        else
            for (var level = 0; level < levels; level++)
                _makeLevel(Texture2D, level, (int)Rgba8, Math.Max(width >> level, 1), Math.Max(height >> level, 1), 0, Rgba, Bytes, null);
    }

    /// <summary>Mixes every four pixels into one. The smaller picture takes the place of the larger one.</summary>
    internal static (int Width, int Height) Halve(uint* pixels, int width, int height)
    {
        const uint everySecond = 0x00FF00FF, half = 0x00020002;
        var (halfWidth, halfHeight) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
        var (right, below) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        var to = pixels;
        for (var y = 0; y < halfHeight; y++)
        {
            var from = pixels + 2L * y * width;
            for (var x = 0; x < halfWidth; x++, from += 2)
            {
                var a = from[0];
                var b = from[right];
                var c = from[below];
                var d = from[below + right];
                var even = (a & everySecond) + (b & everySecond) + (c & everySecond) + (d & everySecond) + half;
                var odd = (a >> 8 & everySecond) + (b >> 8 & everySecond) + (c >> 8 & everySecond) + (d >> 8 & everySecond) + half;
                *to++ = even >> 2 & everySecond | (odd >> 2 & everySecond) << 8;
            }
        }
        return (halfWidth, halfHeight);
    }

    /// <summary>Hands the picture to the window's thread, which owns it from now on.</summary>
    public static SKImage Take(GRContext card, uint texture, int width, int height)
    {
        using var uploaded = new GRBackendTexture(width, height, true, new GRGlTextureInfo(Texture2D, texture, Rgba8));
        return SKImage.FromAdoptedTexture(card, uploaded, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888, SKAlphaType.Premul);
    }

    public void Dispose()
    {
        lock (_gate)
        {
            if (_context != null)
                SDL_GL_DestroyContext(_context);
            if (_window != null)
                SDL_DestroyWindow(_window);
            _context = null;
        }
    }
}
