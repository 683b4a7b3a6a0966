using Engine;

namespace Binding;

/// <summary>Gives its graphic a colour between two, 0 for the first and 1 for the second.</summary>
public class ColorLerpFloatBinding : GraphicBinding<FloatProperty>
{
    public Color FirstColor = Color.White;
    public Color SecondColor = Color.White;

    protected override void Show(Graphic graphic, FloatProperty property) =>
        graphic.Color = Color.Lerp(FirstColor, SecondColor, property.Value);
}
