using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>Colours its text and leaves it as transparent as it is.</summary>
public class TextColorBinding : GraphicBinding<ColorProperty>
{
    protected override void Show(Graphic graphic, ColorProperty property) => graphic.SetColorOnly(property.Value);
}
