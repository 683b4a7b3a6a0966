namespace SVCore;

/// <summary>Locks the input as long as the game is in certain states, whatever else opens and closes meanwhile.</summary>
sealed class WatchingLock : IDisposable
{
    readonly InputManager _input;
    readonly Predicate<BaseState> _isWatched;
    readonly object _owner;
    readonly string? _reason;

    public WatchingLock(InputManager input, Predicate<BaseState> isWatched, object owner, string? reason)
    {
        _input = input;
        _isWatched = isWatched;
        _owner = owner;
        _reason = reason;
        CoreHub.States.StateChanged += Follow;
        if (CoreHub.States.Current is { } current)
            Follow(current);
    }

    public void Dispose()
    {
        CoreHub.States.StateChanged -= Follow;
        _input.Enable(_owner);
    }

    void Follow(BaseState state)
    {
        if (_isWatched(state))
            _input.Disable(_owner, reason: _reason);
        else
            _input.Enable(_owner);
    }
}
