namespace Game.World;

[Flags]
public enum AgentTaskFlags
{
    None = 0,

    /// <summary>Refused when the last thing that was asked of the agent leads to the same place.</summary>
    IgnoreSequentialRequests = 1,
}
