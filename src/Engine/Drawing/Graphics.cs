using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Draws the frame: every camera in order of depth, then what lies over all of them. Without a window
/// there is nothing to draw on, and the step costs nothing.
/// </summary>
public static class Graphics
{
    static readonly DrawContext _context = new();

    /// <summary>The graphics card, when there is one to draw with.</summary>
    internal static GRContext? Gpu { get; set; }

    /// <summary>Brings pictures to the graphics card from any thread.</summary>
    internal static CardLoader? Loader { get; set; }

    /// <summary>Whether the window has to do without a graphics card.</summary>
    internal static bool IsSlow { get; set; }

    /// <summary>Called after all cameras, to draw over them in pixels from the lower left corner.</summary>
    public static event Action<DrawContext>? Overlay;

    static Graphics() => GameLoop.OnReset(() => Overlay = null);

    /// <summary>What the frame is drawn on, or nothing.</summary>
    internal static SKSurface? Target { get; set; }

    /// <summary>Whether frames are shown in a window while the game runs, and not drawn into a file or by a test.</summary>
    internal static bool IsLive { get; set; }

    /// <summary>Whether what is drawn now is kept as it is, such as a picture for a file.</summary>
    internal static bool IsStill { get; set; }

    /// <summary>A fingerprint of all that was drawn in the frame. It tells a window whether anything moves.</summary>
    internal static ulong Look { get; private set; }

    /// <summary>Whether the last frame left nothing out whose pixels were still being made.</summary>
    public static bool IsWhole { get; internal set; } = true;

    /// <summary>How often the frame has handed over what lies on one page.</summary>
    internal static int Calls { get; set; }

    internal static void Note<T>(ReadOnlySpan<T> drawn) where T : unmanaged
    {
        if (IsLive)
            Look = Fingerprint.Of(MemoryMarshal.AsBytes(drawn), Look);
    }

    /// <summary>Whether drawing waits for pictures that are not ready; else they are left out until they are.</summary>
    internal static bool WaitsForPictures => IsStill || !IsLive;

    /// <summary>Whether frames are drawn at all.</summary>
    public static bool IsDrawing => Target != null;

    /// <summary>Draws a frame that nobody sees, and waits for all its pictures, so that they are there as soon as somebody does.</summary>
    public static void DrawUnseen()
    {
        using var nothing = SKSurface.Create(new SKImageInfo(1, 1));
        (Target, IsLive) = (nothing, true);   // asks for the pictures together, and not for one after the other
        DrawFrame();
        PictureLoader.Finish();
        (Target, IsLive) = (null, false);
    }

    internal static void DrawFrame()
    {
        Look = 0;
        Calls = 0;
        IsWhole = true;
        if (Target != null)
            PictureLoader.Update();
        Camera.SortAll();
        for (var i = 0; i < Camera.All.Count; i++)
        {
            var camera = Camera.All[i];
            if (camera.TargetTexture != null || Target != null)
                Guarded.Call(camera, static c => c.RenderFrame());
        }
        if (Target == null)
            return;
        _context.Attach(Target.Canvas, Screen.Size);
        DrawList.World.DrawOverlays(_context);
        if (Overlay != null)
        {
            _context.Begin(null);
            Overlay(_context);
        }
        _context.Flush();
    }

    internal static void Draw(Camera camera)
    {
        if (Target == null)
            return;
        _context.Attach(Target.Canvas, Screen.Size);
        camera.Draw(_context);
        _context.Flush();
    }
}
