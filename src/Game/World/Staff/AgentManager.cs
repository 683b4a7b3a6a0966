using Engine;
using Game.Equipment;
using Game.Events;

namespace Game.World;

/// <summary>Has the agents of the restaurant, and gives them what stations want of them.</summary>
public sealed class AgentManager : IDisposable
{
    readonly ReactiveValue<bool> _inputBlocked = new();

    /// <summary>What all agents are seen doing when a level is over.</summary>
    public ReactiveValue<AgentInteraction> SharedInteraction { get; } = new();

    /// <summary>No task is taken.</summary>
    public IReadOnlyReactiveValue<bool> IsInputBlocked => _inputBlocked;

    /// <summary>None without a waiter.</summary>
    public IAgentHands? WaiterHands => null;

    public void Initialize(GameEvents events) { }

    /// <summary>One step of every agent.</summary>
    public void FixedStep(double seconds) { }

    /// <summary>False when the task is refused; it stays the caller's then, who disposes it.</summary>
    public bool TrySubmit(AgentTask task) => false;

    /// <summary>Stops everybody and takes their tasks away.</summary>
    public void Stop(bool emptyHands) { }

    public void CancelAllTasks() { }

    public void ClearQueue(AgentType agent) { }

    /// <summary>Takes the task out of the queue without disposing it.</summary>
    public void RemoveTask(AgentTask task) { }

    public void PlaceAgent(AgentType agent, PlacementSlotPoint point) { }

    /// <summary>A station has him.</summary>
    public bool IsBusy(AgentType agent) => false;

    public ServentaAgentView? GetAgentView(AgentType agent) => null;

    public void Dispose()
    {
        SharedInteraction.Dispose();
        _inputBlocked.Dispose();
    }
}
