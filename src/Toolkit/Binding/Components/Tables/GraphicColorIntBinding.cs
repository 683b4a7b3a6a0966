using Engine;

namespace Binding;

/// <summary>A colour of a table.</summary>
[Authored]
public sealed class ColorElement : ValueTableElement
{
    [Authored] Color _color = Color.White;

    public Color Color => _color;

    /// <summary>Finds the colour of a number. Numbers beyond the table have the colour of its end, others without a colour none.</summary>
    internal static ColorElement? Find(ColorElement[] elements, int value, bool useBoundaryValues) =>
        (useBoundaryValues ? ValueTable.Beyond(elements, value) : null) ?? ValueTable.Exact(elements, value);
}

/// <summary>Gives its graphic the colour that belongs to the number. A number without one changes nothing.</summary>
public class GraphicColorIntBinding : IntBinding
{
    [Authored] ColorElement[] _elements = [];
    [Authored] bool _useBoundaryValues = false;

    protected override void OnValueUpdated(bool instant)
    {
        if (ColorElement.Find(_elements, IntValue, _useBoundaryValues) is { } element)
            Get<Graphic>()?.Color = element.Color;
    }
}
