using Game.Config;

namespace Game.World;

/// <summary>The agent lacks what is wanted here.</summary>
public sealed class ItemMissingSignal(IReadOnlyList<BaseItemConfig> items) : IAgentSignal
{
    public IReadOnlyList<BaseItemConfig> Items { get; } = items;
}

/// <summary>Both hands are full.</summary>
public sealed class InventoryFullSignal : IAgentSignal
{
    public static readonly InventoryFullSignal Instance = new();
}

public sealed class ItemNotReadySignal : IAgentSignal
{
    public static readonly ItemNotReadySignal Instance = new();
}

/// <summary>Nobody here waits for anything.</summary>
public sealed class EmptyOrderSignal : IAgentSignal
{
    public static readonly EmptyOrderSignal Instance = new();
}

public sealed class NoTablesSignal : IAgentSignal
{
    public static readonly NoTablesSignal Instance = new();
}

public sealed class AgentVictorySignal : IAgentSignal
{
    public static readonly AgentVictorySignal Instance = new();
}

public sealed class AgentFailureSignal : IAgentSignal
{
    public static readonly AgentFailureSignal Instance = new();
}
