using SkiaSharp;

namespace Engine;

/// <summary>Colour filters for saturation and lightness. Steps too small to be seen share one.</summary>
static class Shades
{
    const int Steps = 64;

    static readonly Dictionary<(int, int), SKColorFilter> _made = [];

    public static SKColorFilter? Find(float saturation, float lightness)
    {
        var key = ((int)MathF.Round(saturation * Steps), (int)MathF.Round(lightness * Steps));
        if (key == (Steps, Steps))
            return null;
        if (!_made.TryGetValue(key, out var filter))
            _made[key] = filter = Make(key.Item1 / (float)Steps, key.Item2 / (float)Steps);
        return filter;
    }

    static SKColorFilter Make(float s, float lightness)
    {
        // How bright red, green and blue look to the eye.
        const float r = 0.2126f, g = 0.7152f, b = 0.0722f;
        var white = Math.Clamp(lightness - 1, 0, 1);
        var l = lightness > 1 ? 1 - white : lightness;
        return SKColorFilter.CreateColorMatrix(
        [
            l * (r + (1 - r) * s), l * (g - g * s), l * (b - b * s), 0, white,
            l * (r - r * s), l * (g + (1 - g) * s), l * (b - b * s), 0, white,
            l * (r - r * s), l * (g - g * s), l * (b + (1 - b) * s), 0, white,
            0, 0, 0, 1, 0,
        ]);
    }
}
