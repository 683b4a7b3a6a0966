using Engine;

namespace Binding;

/// <summary>Gives its graphic the colour at a place of a gradient, 0 to 1.</summary>
public class ColorGradientBinding : GraphicBinding<FloatProperty>
{
    [Authored] Gradient _gradient = new();

    protected override void Show(Graphic graphic, FloatProperty property) => graphic.Color = _gradient.Evaluate(property.Value);
}
