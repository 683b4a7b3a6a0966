using Game.Config;

namespace Game.World;

/// <summary>What an agent carries, one item a hand, and what happens to it.</summary>
public interface IReadOnlyAgentHands
{
    /// <summary>Comes before the more exact event.</summary>
    event Action? Changed;

    event Action? ItemAdded;

    /// <summary>An item found no free hand.</summary>
    event Action? HandsFull;

    event Action? ItemRemoved;

    /// <summary>An item was to be taken that no hand holds.</summary>
    event Action? RemoveFailed;

    /// <summary>A hand was emptied, whatever it held: the item is lost.</summary>
    event Action? SlotEmptied;

    /// <summary>Holds no entry for an empty hand.</summary>
    IReadOnlyDictionary<HandSlot, BaseItemConfig> Items { get; }

    bool IsFull { get; }

    bool Contains(BaseItemConfig item);

    bool Contains(ItemCode code);
}
