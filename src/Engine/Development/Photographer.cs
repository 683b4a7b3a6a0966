using System.IO;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Draws the scene without a window at chosen moments of its time. Several moments make one sheet.
/// </summary>
public static class Photographer
{
    const int Margin = 8;
    const double Frame = 1.0 / 60;

    /// <summary>The file in which the next frame that is shown is to be saved as well.</summary>
    public static string? NextFile { get; set; }

    /// <summary>Plays the scene to each moment and saves what is seen as PNG.</summary>
    public static void Shoot(string file, IReadOnlyList<double> moments)
    {
        var (width, height) = (Screen.Width, Screen.Height);
        var columns = (int)Math.Ceiling(Math.Sqrt(moments.Count));
        var rows = (moments.Count + columns - 1) / columns;
        var shown = moments.Count == 1 ? 1 : 1f / columns;
        var (cellWidth, cellHeight) = ((int)(width * shown), (int)(height * shown));
        var gap = moments.Count == 1 ? 0 : Margin;
        using var sheet = SKSurface.Create(new SKImageInfo(columns * (cellWidth + gap) + gap, rows * (cellHeight + gap) + gap));
        sheet.Canvas.Clear(new SKColor(0xFF4B2338));
        for (var i = 0; i < moments.Count; i++)
        {
            using var picture = Take(moments[i]);
            var at = SKRect.Create(gap + i % columns * (cellWidth + gap), gap + i / columns * (cellHeight + gap), cellWidth, cellHeight);
            sheet.Canvas.DrawImage(picture, at, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            if (gap > 0)
                Label(sheet.Canvas, moments[i], at);
        }
        using var image = sheet.Snapshot();
        Keep(image, file);
    }

    /// <summary>Writes a picture, and makes its folder if there is none.</summary>
    internal static void Keep(SKImage picture, string file)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        SafeFile.Write(file, data.AsSpan());
    }

    /// <summary>Runs one frame without a window, and draws it only if somebody wants the picture.</summary>
    public static void Tick()
    {
        GameLoop.Tick(Frame);
        if (NextFile is not { } file)
            return;
        NextFile = null;
        Shoot(file, [Time.UnscaledNow]);
    }

    /// <summary>Plays on to a moment of game time and draws only that frame.</summary>
    public static SKImage Take(double moment)
    {
        while (Time.UnscaledNow + 1.5 * Frame < moment)
            GameLoop.Tick(Frame);
        using var surface = SKSurface.Create(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Graphics.Target = surface;
        try
        {
            surface.Canvas.Clear(SKColors.Black);
            GameLoop.Tick(Frame);
        }
        finally
        {
            Graphics.Target = null;
        }
        return surface.Snapshot();
    }

    static void Label(SKCanvas canvas, double moment, SKRect at)
    {
        canvas.Save();
        var context = new DrawContext();
        context.Attach(canvas, new(at.Right, at.Bottom));
        DeveloperText.Draw(context, $"{moment:0.##} s", new(at.Left + 30, 8), 16, Color.White);
        canvas.Restore();
    }
}
