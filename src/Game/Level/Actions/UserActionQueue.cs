using SVCore;

namespace Game.Level;

/// <summary>
/// Keeps the actions of the player until the level takes its next step, so that they happen within the simulation and in their order,
/// and wait while it stands still.
/// </summary>
public sealed class UserActionQueue : IUserActionQueue
{
    readonly Queue<UserAction> _pending = [];

    public List<UserAction> Released { get; } = [];

    public void Enqueue(UserAction action) => _pending.Enqueue(action);

    /// <summary>Hands out the actions that have come until now. Those that no station took the last time are forgotten.</summary>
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
