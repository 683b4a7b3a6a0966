using Game.World;

namespace Game.Equipment;

/// <summary>Finds the pose in which a waiter works at a machine.</summary>
public static class MachineInteractionMapping
{
    /// <summary>Both enums have the same numbers. A waiter who rubs at a machine is seen washing.</summary>
    public static AgentInteraction ToAgentInteraction(this MachineInteraction interaction) => (AgentInteraction)interaction;
}
