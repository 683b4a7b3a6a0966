/*
 * Looks up a sprite for the number and hands it to whichever of Image and SpriteRenderer the
 * object has.
 */
using Engine;

namespace Binding;

/// <summary>Shows the picture that belongs to the number, in the interface or in the world.</summary>
public class SpriteIntBinding : IntBinding
{
    [Authored]
    public sealed class SpriteElement : ValueTableElement
    {
        [Authored] Sprite? _sprite = null;

        public Sprite? Sprite => _sprite;
    }

    [Authored] SpriteElement[] _elements = [];
    [Authored] bool _useBoundaryValues = false;
    [Authored] Sprite? _default = null;

    protected override void OnValueUpdated(bool instant)
    {
        if (_elements.Length == 0)
            return;
        var element = ValueTable.FindLast(_elements, IntValue, _useBoundaryValues);
        // A found line without a sprite gives null, not _default.
        var sprite = element != null ? element.Sprite : _default;
        Get<Image>()?.Show(sprite);
        Get<SpriteRenderer>()?.Show(sprite);
    }
}
