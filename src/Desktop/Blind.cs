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

    static readonly SKColor Dark = new(0xFF35B7AE), Light = new(0xFFFFF6E4);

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

        int EdgeOf(int stripe)
        {
            var sway = reach * Math.Sin(seconds / SecondsASway * Math.Tau - stripe);
            return (int)Math.Round(scale * StripeWidth * (stripe + sway));
        }
    }
}
