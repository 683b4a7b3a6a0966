using Game.Config;

namespace Game.World;

/// <summary>The hands of an agent, to be filled and emptied.</summary>
public interface IAgentHands : IReadOnlyAgentHands
{
    /// <summary>False while the player has not learned yet that agents carry things.</summary>
    bool CanTakeItems { get; }

    void RemoveSlot(HandSlot slot);

    /// <summary>Fills the left hand first. False when both are full, or while agents may take nothing.</summary>
    bool TryAdd(BaseItemConfig item);

    /// <summary>One of them, when both hands hold the same.</summary>
    bool Remove(BaseItemConfig item);

    void Clear();
}
