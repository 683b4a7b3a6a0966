using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>What a window shows: drawn by the graphics card, or in memory where there is none.</summary>
interface IPicture : IDisposable
{
    SKSurface Surface { get; }

    /// <summary>The graphics card, which only the window's thread may use; none where the picture is drawn in memory.</summary>
    GRContext? Card { get; }

    /// <summary>Brings pictures to the card beside the window's thread.</summary>
    CardLoader? Loader { get; }

    void Resize(int width, int height);

    void Show();

    /// <summary>Sets whether showing waits for the display.</summary>
    void SetSync(bool on);
}

sealed unsafe class CardPicture : IPicture
{
    const long MostCardMemory = 1024L << 20;
    const uint Rgba8 = 0x8058;   // the card's name for four bytes a pixel

    readonly SDL_Window* _window;
    readonly SDL_GLContextState* _card;
    readonly GRContext _context;
    readonly bool _usesLoader;
    GRBackendRenderTarget? _target;
    SKSurface? _surface;
    CardLoader? _loader;
    bool? _isSynced;

    CardPicture(SDL_Window* window, SDL_GLContextState* card, GRContext context)
    {
        _window = window;
        _card = card;
        _context = context;
        _usesLoader = !OperatingSystem.IsMacOS() && !IsMesaWithoutCard();
        context.SetResourceCacheLimit(MostCardMemory);
    }

    public static CardPicture? Create(SDL_Window* window)
    {
        var card = SDL_GL_CreateContext(window);
        if (card == null)
            return null;
        // The loader must not hand out functions whose names begin with "egl": they crash the process.
        using var loader = GRGlInterface.Create(
            static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        if (loader != null && GRContext.CreateGl(loader) is { } context)
            return new(window, card, context);
        SDL_GL_DestroyContext(card);
        return null;
    }

    public SKSurface Surface => _surface!;

    public GRContext? Card => _context;

    /// <summary>
    /// The loader is made when it is needed, so that the first picture comes sooner. A Mac has none, for it connects windows and cards on
    /// the main thread only. Nor has Mesa's renderer without a graphics card: it may crash when one thread brings a picture while another
    /// one draws.
    /// </summary>
    public CardLoader? Loader => _usesLoader ? _loader ??= new(_window, _card) : null;

    static bool IsMesaWithoutCard()
    {
        const uint renderer = 0x1F01;
        var getText = (delegate* unmanaged<uint, byte*>)SDL_GL_GetProcAddress("glGetString");
        var name = Marshal.PtrToStringUTF8((nint)getText(renderer));
        return name != null && name.Contains("llvmpipe", StringComparison.Ordinal);   // Mesa calls it so
    }

    public void Resize(int width, int height)
    {
        _surface?.Dispose();
        _target?.Dispose();
        _target = new(width, height, 0, 0, new GRGlFramebufferInfo(0, Rgba8));
        _surface = SKSurface.Create(_context, _target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new InvalidOperationException($"The graphics card has no room for {width} x {height} pixels.");
    }

    public void Show()
    {
        _context.Flush();
        SDL_GL_SwapWindow(_window);
    }

    public void SetSync(bool on)
    {
        if (_isSynced == on)
            return;
        _isSynced = on;
        SDL_GL_SetSwapInterval(on ? 1 : 0);
    }

    public void Dispose()
    {
        (Graphics.Gpu, Graphics.Loader) = (null, null);
        _surface?.Dispose();
        _target?.Dispose();
        _context.Dispose();
        _loader?.Dispose();
        SDL_GL_DestroyContext(_card);
    }
}

sealed unsafe class MemoryPicture(SDL_Window* window) : IPicture
{
    SKSurface? _surface;

    public SKSurface Surface => _surface!;

    public GRContext? Card => null;

    public CardLoader? Loader => null;

    public void Resize(int width, int height)
    {
        Graphics.IsSlow = true;
        _surface?.Dispose();
        _surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
    }

    public void Show()
    {
        using var pixels = Surface.PeekPixels();
        var from = SDL_CreateSurfaceFrom(
            pixels.Width, pixels.Height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888, pixels.GetPixels(), pixels.RowBytes);
        var to = SDL_GetWindowSurface(window);
        if (from != null && to != null)
            SDL_BlitSurface(from, null, to, null);
        SDL_DestroySurface(from);
        SDL_UpdateWindowSurface(window);
    }

    public void SetSync(bool on) { }

    public void Dispose()
    {
        Graphics.IsSlow = false;
        _surface?.Dispose();
    }
}

/// <summary>
/// Rooms and windows of the game are drawn for screens from 4:3 to 21:9. In a narrower or wider window they take its middle, and what is
/// left of it stays dark.
/// </summary>
sealed class StagePicture(IPicture window) : IPicture
{
    const float Narrowest = 4 / 3f, Widest = 2.4f;
    static readonly SKColor _dark = new(0x2A, 0x12, 0x34);

    SKSurface? _stage;   // none where the game fills the window

    public SKSurface Surface => _stage ?? window.Surface;

    public SKSizeI Size { get; private set; }

    /// <summary>Pixels left of the game, and above it.</summary>
    public SKPointI Margin { get; private set; }

    public GRContext? Card => window.Card;

    public CardLoader? Loader => window.Loader;

    public void Resize(int width, int height)
    {
        _stage?.Dispose();
        _stage = null;
        window.Resize(width, height);
        Size = new(Math.Min(width, (int)(height * Widest)), Math.Min(height, (int)(width / Narrowest)));
        Margin = new((width - Size.Width) / 2, (height - Size.Height) / 2);
        if (Margin == default)
            return;
        _stage = Card == null
            ? SKSurface.Create(new SKImageInfo(Size.Width, Size.Height))
            : SKSurface.Create(Card, false, new(Size.Width, Size.Height, SKColorType.Rgba8888));
    }

    public void Show()
    {
        if (_stage != null)
        {
            window.Surface.Canvas.Clear(_dark);
            window.Surface.Canvas.DrawSurface(_stage, Margin);
        }
        window.Show();
    }

    public void SetSync(bool on) => window.SetSync(on);

    public void Dispose()
    {
        _stage?.Dispose();
        window.Dispose();
    }
}
