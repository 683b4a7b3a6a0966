using Engine;

namespace Game.World;

/// <summary>The sound that is heard when an agent begins to do something.</summary>
[Authored]
public sealed class StateSound
{
    [Authored] AgentInteraction _state;
    [Authored] EventReference _sound;

    public AgentInteraction State => _state;

    public EventReference Sound => _sound;
}
