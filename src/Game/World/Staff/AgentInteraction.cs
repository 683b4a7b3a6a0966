namespace Game.World;

/// <summary>What an agent is seen doing: his work or, when a level is over, how it went.</summary>
public enum AgentInteraction
{
    None = 0,
    ComplexInteraction = 1,
    WashInteraction = 2,
    ButtonInteraction = 3,
    RubInteraction = 4,
    Victory = 10,
    Failure = 11,
}
