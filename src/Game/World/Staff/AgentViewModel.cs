using Engine;
using Game.Clients;
using Game.Equipment;

namespace Game.World;

/// <summary>An agent as his figure sees him.</summary>
/// <param name="Interaction">His work, or how the level went.</param>
/// <param name="DishKind">Of the task to which he walks.</param>
/// <param name="Timer">Shown over him; none while he does nothing that takes time.</param>
public sealed record AgentViewModel(IAgentHands Hands, IObservable<IAgentSignal> Signals, IReadOnlyReactiveValue<FacingSide> Facing,
    IReadOnlyReactiveValue<AgentInteraction> Interaction, IReadOnlyReactiveValue<DishKind> DishKind, IReadOnlyReactiveValue<CountdownTimer?> Timer);
