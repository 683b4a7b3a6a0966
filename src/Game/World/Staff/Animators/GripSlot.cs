using Engine;
using Game.Config;

namespace Game.World;

/// <summary>A place of a figure in which something carried is seen, for things that are held in one certain way.</summary>
[Authored]
public sealed class GripSlot
{
    [Authored] GripType _grip;
    [Authored] ItemViewKind _viewType;
    [Authored] string _slotName = "", _attachmentName = "item";

    public GripType Grip => _grip;

    /// <summary>How the item looks there.</summary>
    public ItemViewKind ViewType => _viewType;

    public string SlotName => _slotName;

    public string AttachmentName => _attachmentName;
}

/// <summary>All places of one arm.</summary>
[Authored]
public sealed class GripSlotsSet
{
    [Authored] GripSlot[] _slots = [];

    public IReadOnlyList<GripSlot> Slots => _slots;
}
