using Engine;
using Game.Config;

namespace Game.Clients;

/// <summary>The places of a figure that show what it eats, for one way of eating.</summary>
[Authored]
public sealed class InteractableObjectAttachmentInfo
{
    [Authored] EatingMode _type;
    [Authored] AttachmentInfo[] _attachments = [];

    public EatingMode Type => _type;

    public IReadOnlyList<AttachmentInfo> Attachments => _attachments;
}

/// <summary>A place of a figure, and the picture there that is exchanged.</summary>
[Authored]
public sealed class AttachmentInfo
{
    [Authored] string _slot = "", _key = "item";

    public string Slot => _slot;

    public string Key => _key;
}
