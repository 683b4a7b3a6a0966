namespace Game.World;

[Flags]
public enum AgentTaskFlags
{
    None = 0,

    /// <summary>The task is refused when the one before it leads to the same place.</summary>
    IgnoreSequentialRequests = 1,
}
