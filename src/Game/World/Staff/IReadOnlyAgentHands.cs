using Game.Config;

namespace Game.World;

/// <summary>Tells what an agent carries. Each hand holds one item.</summary>
public interface IReadOnlyAgentHands
{
    /// <summary>Raised after each change, before the event that says what has changed.</summary>
    event Action? Changed;

    event Action? ItemAdded;

    /// <summary>Raised when an item finds no free hand.</summary>
    event Action? HandsFull;

    event Action? ItemRemoved;

    /// <summary>Raised when an item was to be taken that no hand holds.</summary>
    event Action? RemoveFailed;

    /// <summary>Raised when a hand was emptied, whatever it held.</summary>
    event Action? SlotEmptied;

    /// <summary>What each hand holds. There is no entry for an empty hand.</summary>
    IReadOnlyDictionary<HandSlot, BaseItemConfig> Items { get; }

    bool IsFull { get; }

    bool Contains(BaseItemConfig item);

    bool Contains(ItemCode code);
}
