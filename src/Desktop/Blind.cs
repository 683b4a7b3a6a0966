using System.Linq;
using Engine;
using SkiaSharp;

namespace Desktop;

/// <summary>
/// The closed blind with which the game begins, stirring in the wind. Until the game itself can draw it, it is painted here by filling
/// rectangles. That needs no pictures and no shaders, so the blind is there as soon as the window is.
/// </summary>
static class Blind
{
    const float StripeWidth = 160, ScreenWidth = 1920, ScreenHeight = 1080;   // the sizes in content/art/ui/blind.svg
    const double SecondsASway = 1.6;
    const double Calm = 0.4;   // seconds until the blind sways as far as it can

    const float NoteWidth = 1000, NoteSize = 40, NoteMargin = 44, NoteFrame = 10;   // pixels of that screen

    static readonly SKColor Dark = new(0xFF35B7AE), Light = new(0xFFFFF6E4);
    static readonly SKColor Frame = new(0xFF6B4FC8), Ink = new(0xFF4A1F3D);

    /// <summary>What a sign on the blind says while the disk does not answer.</summary>
    public static string Note { get; set; } = "";

    public static void Draw(SKCanvas canvas, double seconds)
    {
        var area = canvas.DeviceClipBounds;
        var scale = Math.Min(area.Width / ScreenWidth, area.Height / ScreenHeight);
        // The blind begins without any movement, so that nothing jumps when the game is ready at once.
        var reach = 0.12 * Math.Min(seconds / Calm, 1);
        canvas.Clear(Light);
        for (var stripe = 0; EdgeOf(stripe) < area.Width; stripe += 2)
        {
            canvas.Save();
            canvas.ClipRect(new SKRect(stripe == 0 ? 0 : EdgeOf(stripe), 0, EdgeOf(stripe + 1), area.Height));
            canvas.Clear(Dark);
            canvas.Restore();
        }
        if (SafeFile.IsDiskSilent)
            DrawNote(canvas, area, scale);

        int EdgeOf(int stripe)
        {
            var sway = reach * Math.Sin(seconds / SecondsASway * Math.Tau - stripe);
            return (int)Math.Round(scale * StripeWidth * (stripe + sway));
        }
    }

    static void DrawNote(SKCanvas canvas, SKRectI area, float scale)
    {
        using var face = SKTypeface.FromStream(typeof(SafeFile).Assembly.GetManifestResourceStream("Fonts/Body.ttf"));
        using var font = new SKFont(face, NoteSize);
        var lines = BreakLines(Note, font);
        var height = lines.Count * font.Spacing;
        var width = lines.Max(line => font.MeasureText(line));
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Save();
        canvas.Translate(area.MidX, area.MidY);
        canvas.Scale(scale * Math.Min(1, NoteWidth / width));   // the name of a folder can be longer than a line
        DrawPlate(NoteMargin + NoteFrame, Frame);
        DrawPlate(NoteMargin, Light);
        paint.Color = Ink;
        for (var i = 0; i < lines.Count; i++)
            canvas.DrawText(lines[i], 0, i * font.Spacing - height / 2 - font.Metrics.Ascent, SKTextAlign.Center, font, paint);
        canvas.Restore();

        void DrawPlate(float margin, SKColor color)
        {
            var plate = new SKRect(-width / 2 - margin, -height / 2 - margin, width / 2 + margin, height / 2 + margin);
            paint.Color = color;
            canvas.DrawRoundRect(plate, margin, margin, paint);
        }
    }

    static List<string> BreakLines(string text, SKFont font)
    {
        var lines = new List<string>();
        foreach (var word in text.Split(' '))
        {
            if (lines.Count > 0 && font.MeasureText($"{lines[^1]} {word}") <= NoteWidth)
                lines[^1] += " " + word;
            else
                lines.Add(word);
        }
        return lines;
    }
}
