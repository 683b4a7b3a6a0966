using Binding;
using Engine;
using SVCore;

namespace Game.World;

/// <summary>Shows what an agent says, with one picture or two.</summary>
public sealed class WaiterSpeechBubble : UIFloatingHint
{
    public readonly SpriteProperty Sprite1 = new();
    public readonly SpriteProperty Sprite2 = new();

    public WaiterSpeechBubble SetSprites(Sprite? first, Sprite? second)
    {
        Sprite1.Value = first;
        Sprite2.Value = second;
        return this;
    }
}
