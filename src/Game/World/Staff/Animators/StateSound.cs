using Engine;

namespace Game.World;

/// <summary>What is heard when an agent begins to do something.</summary>
[Authored]
public sealed class StateSound
{
    [Authored] AgentInteraction _state;
    [Authored] EventReference _sound;

    public AgentInteraction State => _state;

    public EventReference Sound => _sound;
}
