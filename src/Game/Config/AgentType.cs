namespace Game.Config;

/// <summary>The two who work in a restaurant.</summary>
public enum AgentType
{
    Waiter = 0,
    Admin = 1,
}
