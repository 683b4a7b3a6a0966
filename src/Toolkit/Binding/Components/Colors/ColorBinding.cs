using Engine;

namespace Binding;

/// <summary>Gives its graphic the colour of the property.</summary>
public class ColorBinding : GraphicBinding<ColorProperty>
{
    /// <summary>Whether the property begins with the authored colour, instead of the other way round.</summary>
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
