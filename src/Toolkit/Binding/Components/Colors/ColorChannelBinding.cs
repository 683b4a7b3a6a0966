/*
 * Writes a bound float into one component of the graphic's colour and carries the other three over
 * from the colour it has at that moment.
 */
using Engine;

namespace Binding;

public enum ColorChannel
{
    Red = 0,
    Green = 1,
    Blue = 2,
    Alpha = 3,
}

/// <summary>Sets one channel of its graphic's colour.</summary>
public class ColorChannelBinding : GraphicBinding<FloatProperty>
{
    public ColorChannel Channel;

    protected override void Show(Graphic graphic, FloatProperty property)
    {
        float value = property.Value;
        // Alpha also takes any Channel number outside the enum.
        graphic.Color = Channel switch
        {
            ColorChannel.Red => graphic.Color with { R = value },
            ColorChannel.Green => graphic.Color with { G = value },
            ColorChannel.Blue => graphic.Color with { B = value },
            _ => graphic.Color with { A = value },
        };
    }
}
