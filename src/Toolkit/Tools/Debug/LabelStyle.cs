using Engine;

namespace Varnholt.Tools;

/// <summary>How a developer's window writes one column of its lines.</summary>
public sealed class LabelStyle
{
    public Color TextColor = Color.White;
    public float FontSize = 16;
    public Alignment Alignment = Alignment.MiddleLeft;

    public void Draw(DrawContext context, string text, Rect area) =>
        DeveloperText.Draw(context, text, area, FontSize, TextColor, Alignment);
}
