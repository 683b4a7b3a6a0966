using Engine;
using Game.Config;

namespace Game.World;

/// <summary>A slot of a figure that shows what it carries, for things that are held in a certain way.</summary>
[Authored]
public sealed class GripSlot
{
    [Authored] GripType _grip;
    [Authored] ItemViewKind _viewType;
    [Authored] string _slotName = "", _attachmentName = "item";

    public GripType Grip => _grip;

    /// <summary>Which picture of the item is shown.</summary>
    public ItemViewKind ViewType => _viewType;

    public string SlotName => _slotName;

    public string AttachmentName => _attachmentName;
}

/// <summary>All slots that show what an arm carries.</summary>
[Authored]
public sealed class GripSlotsSet
{
    [Authored] GripSlot[] _slots = [];

    public IReadOnlyList<GripSlot> Slots => _slots;
}
