using SkiaSharp;

namespace Desktop;

/// <summary>
/// The closed blind with which the game begins, stirring in the wind. Until the game can draw it, it is painted here with
/// so little that it is on the screen as soon as the window is: filling rectangles needs no picture and no shader.
/// </summary>
static class Blind
{
    const float StripeWidth = 160, ScreenWidth = 1920, ScreenHeight = 1080;   // as in content/art/ui/blind.svg
    const double SecondsASway = 1.6, Calm = 0.4;

    static readonly SKColor Dark = new(0xFF35B7AE), Light = new(0xFFFFF6E4);

    public static void Draw(SKCanvas canvas, double seconds)
    {
        var area = canvas.DeviceClipBounds;
        var scale = Math.Min(area.Width / ScreenWidth, area.Height / ScreenHeight);
        // It begins still, so that nothing jumps when the game is there at once.
        var reach = 0.12 * Math.Min(seconds / Calm, 1);
        int EdgeOf(int stripe) => (int)Math.Round(scale * StripeWidth * (stripe + reach * Math.Sin(seconds / SecondsASway * Math.Tau - stripe)));
        canvas.Clear(Light);
        for (var stripe = 0; EdgeOf(stripe) < area.Width; stripe += 2)
        {
            canvas.Save();
            canvas.ClipRect(new SKRect(stripe == 0 ? 0 : EdgeOf(stripe), 0, EdgeOf(stripe + 1), area.Height));
            canvas.Clear(Dark);
            canvas.Restore();
        }
    }
}
