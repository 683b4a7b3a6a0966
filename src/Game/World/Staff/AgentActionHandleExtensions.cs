namespace Game.World;

/// <summary>Lets something end with the work of an agent.</summary>
public static class AgentActionHandleExtensions
{
    public static T AddTo<T>(this T disposable, AgentActionHandle handle) where T : IDisposable
    {
        handle.AddDisposable(disposable);
        return disposable;
    }
}
