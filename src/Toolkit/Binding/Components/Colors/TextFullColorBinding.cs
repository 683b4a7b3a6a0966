/*
 * Copies the bound colour to the graphic whole, so its alpha replaces the graphic's.
 */
using Engine;

namespace Binding;

/// <summary>Colours its text, transparency included.</summary>
public class TextFullColorBinding : GraphicBinding<ColorProperty>
{
    protected override void Show(Graphic graphic, ColorProperty property) => graphic.Color = property.Value;
}
