using SkiaSharp;

namespace Engine;

/// <summary>Small plain labels for what developers look at. Players read <see cref="Text"/>.</summary>
public static class DeveloperText
{
    static readonly SKTypeface _face = typeof(DeveloperText).Assembly.GetManifestResourceStream("Fonts/Body.ttf") is { } font
        ? SKTypeface.FromStream(font) : SKTypeface.Default;

    /// <summary>Writes a line that is centred on a point of its base line.</summary>
    public static void Draw(DrawContext context, string text, Vector2 at, float size, Color color)
    {
        using var font = new SKFont(_face, size);
        Draw(context, text, at, SKTextAlign.Center, font, color);
    }

    /// <summary>Writes a line at a side, in a corner or in the middle of an area.</summary>
    public static void Draw(DrawContext context, string text, Rect area, float size, Color color, Alignment alignment)
    {
        using var font = new SKFont(_face, size);
        var (row, column) = Math.DivRem((int)alignment, 3);
        var (above, below) = (-font.Metrics.Ascent, font.Metrics.Descent);
        var y = row switch
        {
            0 => area.YMax - above,
            1 => area.Center.Y - (above - below) / 2,
            _ => area.Y + below,
        };
        Draw(context, text, new(area.X + area.Width * column / 2, y), (SKTextAlign)column, font, color);
    }

    static void Draw(DrawContext context, string text, Vector2 at, SKTextAlign align, SKFont font, Color color)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = new(color.ToArgb()) };
        context.Canvas.DrawText(text, at.X, -at.Y, align, font, paint);
    }
}
