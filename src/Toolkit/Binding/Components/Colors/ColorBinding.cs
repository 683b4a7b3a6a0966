using Engine;

namespace Binding;

/// <summary>Gives its graphic the colour of the property.</summary>
public class ColorBinding : GraphicBinding<ColorProperty>
{
    /// <summary>
    /// Whether the property first takes over the graphic's authored colour. Otherwise the graphic shows that of the property at once.
    /// </summary>
    public bool ReadInitialColor;

    bool _initialColorRead;

    protected override void Show(Graphic graphic, ColorProperty property)
    {
        if (ReadInitialColor && !_initialColorRead)
        {
            _initialColorRead = true;
            property.Value = graphic.Color;
            return;
        }
        graphic.Color = property.Value;
    }
}
