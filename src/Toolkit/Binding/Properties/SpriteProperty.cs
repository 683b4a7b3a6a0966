using Binding.Base;
using Engine;

namespace Binding;

public class SpriteProperty(Sprite? startValue = null) : Property<Sprite?>(startValue)
{
    bool _flipX;

    /// <summary>Whether the picture is shown mirrored.</summary>
    public bool FlipX
    {
        get => _flipX;
        set
        {
            if (_flipX == value)
                return;
            _flipX = value;
            ValueChanged(true);
        }
    }
}
