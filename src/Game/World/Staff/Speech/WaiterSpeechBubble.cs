using Binding;
using Engine;
using SVCore;

namespace Game.World;

/// <summary>What an agent says, in one picture or two.</summary>
public sealed class WaiterSpeechBubble : UIFloatingHint
{
    public readonly SpriteProperty Sprite1 = new(), Sprite2 = new();

    public WaiterSpeechBubble SetSprites(Sprite? first, Sprite? second)
    {
        (Sprite1.Value, Sprite2.Value) = (first, second);
        return this;
    }
}
