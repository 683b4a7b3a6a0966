using Game.World;

namespace Game.Equipment;

/// <summary>The pose in which a waiter works at a machine.</summary>
public static class MachineInteractionMapping
{
    /// <summary>Both lists share their numbers; who rubs at a machine is seen washing.</summary>
    public static AgentInteraction ToAgentInteraction(this MachineInteraction interaction) => (AgentInteraction)interaction;
}
