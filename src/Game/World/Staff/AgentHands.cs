using Game.Config;
using Game.Level;

namespace Game.World;

/// <summary>Holds what an agent carries in his two hands.</summary>
public sealed class AgentHands(GameFeatures features) : IAgentHands
{
    readonly Dictionary<HandSlot, BaseItemConfig> _items = [];

    public event Action? Changed;
    public event Action? ItemAdded;
    public event Action? HandsFull;
    public event Action? ItemRemoved;
    public event Action? RemoveFailed;
    public event Action? SlotEmptied;

    /// <summary>Raised when both hands were emptied, even if they held nothing.</summary>
    public event Action? Cleared;

    public IReadOnlyDictionary<HandSlot, BaseItemConfig> Items => _items;

    public bool IsFull => _items.Count == 2;

    public bool CanTakeItems => features.IsEnabled(GameFeature.WaiterCanTakeItems);

    public bool Contains(BaseItemConfig item) => SlotOf(item) != null;

    public bool Contains(ItemCode code)
    {
        foreach (var item in _items.Values)
            if (item.Code == code)
                return true;
        return false;
    }

    public bool TryAdd(BaseItemConfig item)
    {
        if (!CanTakeItems)
            return false;
        if (!_items.TryAdd(HandSlot.Left, item) && !_items.TryAdd(HandSlot.Right, item))
        {
            HandsFull?.Invoke();
            return false;
        }
        Tell(ItemAdded);
        return true;
    }

    public bool Remove(BaseItemConfig item)
    {
        if (SlotOf(item) is not { } slot)
        {
            RemoveFailed?.Invoke();
            return false;
        }
        _items.Remove(slot);
        Tell(ItemRemoved);
        return true;
    }

    public void RemoveSlot(HandSlot slot)
    {
        if (_items.Remove(slot))
            Tell(SlotEmptied);
    }

    public void Clear()
    {
        _items.Clear();
        Tell(Cleared);
    }

    HandSlot? SlotOf(BaseItemConfig item)
    {
        for (var slot = HandSlot.Left; slot <= HandSlot.Right; slot++)
            if (_items.GetValueOrDefault(slot) == item)
                return slot;
        return null;
    }

    void Tell(Action? what)
    {
        Changed?.Invoke();
        what?.Invoke();
    }
}
