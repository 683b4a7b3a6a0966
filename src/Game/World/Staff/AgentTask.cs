using Game.Config;
using Game.Equipment;
using SVCore;

namespace Game.World;

/// <summary>
/// Sends an agent to a placement, and gives him to a station there. Who has made a task disposes it, until the agent has accepted it.
/// </summary>
public sealed class AgentTask(AgentType agent, IStation owner, IPlacement target, AgentTaskFlags flags = AgentTaskFlags.None,
    Action<AgentActionHandle>? onArrived = null, DishKind dishKind = DishKind.Default) : IDisposable, IEventArgs
{
    bool _isDisposed;

    /// <summary>Raised once, when the task is done or taken back.</summary>
    public event Action<AgentTask>? Disposed;

    public AgentType Agent { get; } = agent;

    public AgentTaskFlags Flags { get; } = flags;

    /// <summary>The station that has sent the task. Null once the task is disposed.</summary>
    public IStation? Owner { get; set; } = owner;

    /// <summary>The placement to which the agent walks. Null once the task is disposed.</summary>
    public IPlacement? Target { get; set; } = target;

    /// <summary>Called with the agent when he has arrived. Without this he is free again at once.</summary>
    public Action<AgentActionHandle>? OnArrived { get; set; } = onArrived;

    public DishKind DishKind { get; set; } = dishKind;

    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        Disposed?.Invoke(this);
        Owner = null;
        OnArrived = null;
        Target = null;
        Disposed = null;
    }
}
