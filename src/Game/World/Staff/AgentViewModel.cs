using Engine;
using Game.Clients;
using Game.Equipment;

namespace Game.World;

/// <summary>Tells the figure of an agent what to show.</summary>
/// <param name="Interaction">What the agent is seen doing.</param>
/// <param name="DishKind">The dish with which he walks to his next task.</param>
/// <param name="Timer">The timer that hangs over him. Null while he does nothing that takes time.</param>
public sealed record AgentViewModel(
    IAgentHands Hands,
    IObservable<IAgentSignal> Signals,
    IReadOnlyReactiveValue<FacingSide> Facing,
    IReadOnlyReactiveValue<AgentInteraction> Interaction,
    IReadOnlyReactiveValue<DishKind> DishKind,
    IReadOnlyReactiveValue<CountdownTimer?> Timer);
