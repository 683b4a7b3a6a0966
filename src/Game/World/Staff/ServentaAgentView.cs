using Engine;

namespace Game.World;

/// <summary>The body of an agent in the restaurant.</summary>
public sealed class ServentaAgentView : Behaviour
{
    public AgentType Type;
}
