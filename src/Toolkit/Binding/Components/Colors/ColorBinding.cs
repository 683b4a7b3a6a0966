using Engine;

namespace Binding;

/// <summary>Gives its graphic the colour of the property.</summary>
public class ColorBinding : GraphicBinding<ColorProperty>
{
    /// <summary>At first it is the other way round: the property takes the authored colour.</summary>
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
