using Game.Config;

namespace Game.World;

/// <summary>Says that the agent does not carry what is wanted here.</summary>
public sealed class ItemMissingSignal(IReadOnlyList<BaseItemConfig> items) : IAgentSignal
{
    public IReadOnlyList<BaseItemConfig> Items { get; } = items;
}

/// <summary>Says that both hands are full.</summary>
public sealed class InventoryFullSignal : IAgentSignal
{
    public static readonly InventoryFullSignal Instance = new();
}

/// <summary>Says that a machine is not ready yet.</summary>
public sealed class ItemNotReadySignal : IAgentSignal
{
    public static readonly ItemNotReadySignal Instance = new();
}

/// <summary>Says that nobody here waits for anything.</summary>
public sealed class EmptyOrderSignal : IAgentSignal
{
    public static readonly EmptyOrderSignal Instance = new();
}

/// <summary>Says that no table is free.</summary>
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
