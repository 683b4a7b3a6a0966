using Game.Config;

namespace Game.World;

/// <summary>Fills and empties the hands of an agent.</summary>
public interface IAgentHands : IReadOnlyAgentHands
{
    /// <summary>False while the player has not learned yet that agents carry things.</summary>
    bool CanTakeItems { get; }

    /// <summary>Empties a hand, whatever it holds.</summary>
    void RemoveSlot(HandSlot slot);

    /// <summary>Puts an item into a free hand, the left one first. False when both are full, or while agents may take nothing.</summary>
    bool TryAdd(BaseItemConfig item);

    /// <summary>Takes an item out of the hand that holds it. When both hold the same, only one is emptied.</summary>
    bool Remove(BaseItemConfig item);

    void Clear();
}
