using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows the picture of the range in which the number lies. Where ranges overlap, the present one stays.</summary>
[Requires(typeof(Image))]
public class ImageSpriteRangeBinding : BaseBinding<IProperty>
{
    [Authored]
    public sealed class RangeNode : NumberRange
    {
        public Sprite? Sprite;
    }

    public RangeNode[] Ranges = [];
    public Sprite? DefaultSprite;

    RangeNode? _current;

    protected override void OnValueUpdated(bool instant)
    {
        int value = Property is IEnumProperty choice ? choice.ToInt() : RangeValue.Of(Property);
        if (!IsForcedUpdate && _current?.Contains(value) == true)
            return;
        _current = Array.Find(Ranges, range => range.Contains(value));
        Get<Image>()!.Show(_current != null ? _current.Sprite : DefaultSprite);
    }
}
