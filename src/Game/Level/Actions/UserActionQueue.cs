using SVCore;

namespace Game.Level;

/// <summary>
/// Keeps what the player does until the level takes its next step, so that taps act inside the simulation and in their order,
/// and wait while it stands still.
/// </summary>
public sealed class UserActionQueue : IUserActionQueue
{
    readonly Queue<UserAction> _pending = [];

    public List<UserAction> Released { get; } = [];

    public void Enqueue(UserAction action) => _pending.Enqueue(action);

    /// <summary>Hands out what has come until now. What nobody took the last time is forgotten.</summary>
    public void Release()
    {
        Released.Clear();
        var now = CoreHub.TimeTools.ModelFrames;
        while (_pending.TryPeek(out var action) && action.Tick <= now)
            Released.Add(_pending.Dequeue());
    }

    public void Clear()
    {
        _pending.Clear();
        Released.Clear();
    }
}
