namespace Game.World;

public static class AgentActionHandleExtensions
{
    /// <summary>Lets something end when the agent is free again.</summary>
    public static T AddTo<T>(this T disposable, AgentActionHandle handle) where T : IDisposable
    {
        handle.AddDisposable(disposable);
        return disposable;
    }
}
