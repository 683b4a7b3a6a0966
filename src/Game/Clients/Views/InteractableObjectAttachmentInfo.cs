using Engine;
using Game.Config;

namespace Game.Clients;

/// <summary>Where a figure shows what it eats in one way of eating.</summary>
[Authored]
public sealed class InteractableObjectAttachmentInfo
{
    [Authored] EatingMode _type;
    [Authored] AttachmentInfo[] _attachments = [];

    public EatingMode Type => _type;

    public IReadOnlyList<AttachmentInfo> Attachments => _attachments;
}

/// <summary>A place of a figure, and the piece of it that is exchanged.</summary>
[Authored]
public sealed class AttachmentInfo
{
    [Authored] string _slot = "", _key = "item";

    public string Slot => _slot;

    public string Key => _key;
}
