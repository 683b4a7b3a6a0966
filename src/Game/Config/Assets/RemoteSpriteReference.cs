using Engine;

namespace Game.Config;

/// <summary>The address of a picture that is only loaded when it is needed.</summary>
[Authored]
public sealed class RemoteSpriteReference : RemoteObjectReference<Sprite>
{
    public RemoteSpriteReference() { }

    public RemoteSpriteReference(string address) : base(address) { }

    public static new RemoteSpriteReference Parse(string address) => new(address);
}
