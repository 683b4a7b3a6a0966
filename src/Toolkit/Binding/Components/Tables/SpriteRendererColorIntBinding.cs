using Engine;

namespace Binding;

/// <summary>Gives a picture in the world the colour that belongs to the number. A number without one changes nothing.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererColorIntBinding : IntBinding
{
    [Authored] ColorElement[] _elements = [];
    [Authored] bool _useBoundaryValues = false;

    protected override void OnValueUpdated(bool instant)
    {
        if (ColorElement.Find(_elements, IntValue, _useBoundaryValues) is { } element)
            Get<SpriteRenderer>()!.Color = element.Color;
    }
}
