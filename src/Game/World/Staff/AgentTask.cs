using Game.Config;
using Game.Equipment;
using SVCore;

namespace Game.World;

/// <summary>
/// Sends an agent to a placement and gives him to a station there. Belongs to whoever made it until the agent's
/// queue has taken it.
/// </summary>
public sealed class AgentTask(AgentType agent, IStation owner, IPlacement target, AgentTaskFlags flags = AgentTaskFlags.None,
    Action<AgentActionHandle>? onArrived = null, DishKind dishKind = DishKind.Default) : IDisposable, IEventArgs
{
    bool _isDisposed;

    /// <summary>Raised once.</summary>
    public event Action<AgentTask>? Disposed;

    public AgentType Agent { get; } = agent;

    public AgentTaskFlags Flags { get; } = flags;

    /// <summary>None once the task is disposed, like <see cref="Target"/>.</summary>
    public IStation? Owner { get; set; } = owner;

    public IPlacement? Target { get; set; } = target;

    /// <summary>Gets the agent when he has come; without it he is free again at once.</summary>
    public Action<AgentActionHandle>? OnArrived { get; set; } = onArrived;

    public DishKind DishKind { get; set; } = dishKind;

    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        Disposed?.Invoke(this);
        (Owner, OnArrived, Target, Disposed) = (null, null, null, null);
    }
}
