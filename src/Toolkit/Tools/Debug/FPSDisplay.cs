using System.Globalization;
using Engine;

namespace Varnholt.Tools;

/// <summary>Shows how long frames take, at the lower edge of the screen. For development builds.</summary>
public sealed class FPSDisplay : Behaviour
{
    const float Smoothing = 0.1f;

    float _deltaTime;

    protected override void OnEnable() => Graphics.Overlay += Draw;

    protected override void OnDisable() => Graphics.Overlay -= Draw;

    protected override void OnUpdate() => _deltaTime += (Time.UnscaledDelta - _deltaTime) * Smoothing;

    void Draw(DrawContext context)
    {
        if (_deltaTime <= 0)
            return;
        var (text, color) = Describe(_deltaTime);
        var screen = new Rect(0, 0, Screen.Width, Screen.Height);
        DeveloperText.Draw(context, text, screen, Screen.Height * 2 / 75, color, Alignment.LowerCenter);
    }

    internal static (string Text, Color Color) Describe(float seconds)
    {
        float rate = 1 / seconds;
        string text = string.Create(CultureInfo.InvariantCulture, $"{seconds * 1000:0.0} ms ({rate:0.} fps)");
        if (rate < 5)
            text += " :'(";
        return (text, rate < 15 ? Color.Red : rate < 25 ? Color.Yellow : Color.Green);
    }
}
