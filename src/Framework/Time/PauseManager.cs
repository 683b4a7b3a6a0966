using Engine;

namespace SVCore;

/// <summary>
/// Pauses the game while at least one holder asks for it, such as a window, a state or a lesson. Time stops and starts with the next
/// <see cref="Update"/>, and never starts while it is locked.
/// </summary>
public sealed class PauseManager
{
    sealed class PauseDescriptor(int generation)
    {
        public int Generation { get; } = generation;
        public int RefCounter { get; set; }
    }

    readonly Dictionary<object, PauseDescriptor> _pauseCaller = new(ReferenceEqualityComparer.Instance);
    int _lastGeneration;
    bool _isLocked, _prevPauseState, _isTimeScaleUpdateRequired;

    /// <summary>True while time stands still. A change that waits for the next <see cref="Update"/> does not count yet.</summary>
    public bool IsPaused => _isTimeScaleUpdateRequired ? _prevPauseState : ShouldBePaused;

    public bool ShouldBePaused => _pauseCaller.Count > 0;

    /// <summary>Pauses the game. A holder that pauses twice must unpause twice.</summary>
    /// <param name="callGeneration">A later generation than that of the holder's first request starts the count anew.</param>
    /// <param name="forceSingleRefCounter">Makes one <see cref="Unpause"/> enough, however often the holder has paused.</param>
    public void Pause(object holder, int callGeneration = 0, bool forceSingleRefCounter = false)
    {
        RememberState();
        if (!_pauseCaller.TryGetValue(holder, out var request))
        {
            request = new(callGeneration);
            _pauseCaller.Add(holder, request);
        }
        if (callGeneration == request.Generation)
            request.RefCounter++;
        if (request.Generation < callGeneration || forceSingleRefCounter)
            request.RefCounter = 1;
        if (!_prevPauseState)
            _isTimeScaleUpdateRequired = true;
    }

    public void Unpause(object holder, int callGeneration = 0)
    {
        RememberState();
        if (_pauseCaller.TryGetValue(holder, out var request))
        {
            if (callGeneration == request.Generation)
                request.RefCounter--;
            if (request.Generation < callGeneration || request.RefCounter <= 0)
                _pauseCaller.Remove(holder);
        }
        if (ShouldBePaused != _prevPauseState)
            _isTimeScaleUpdateRequired = true;
    }

    /// <summary>Ends the pauses of all holders.</summary>
    public void Reset()
    {
        RememberState();
        _pauseCaller.Clear();
        _isTimeScaleUpdateRequired = true;
    }

    /// <summary>Locks time: it cannot start again, but can still be stopped.</summary>
    public void SetLocked(bool locked) => _isLocked = locked;

    /// <summary>Gives a new number to a holder that pauses again and again.</summary>
    public int GetGeneration() => _lastGeneration++;

    public void Update()
    {
        if (!_isTimeScaleUpdateRequired || (_isLocked && !ShouldBePaused))
            return;
        Time.Scale = ShouldBePaused ? 0 : 1;
        _isTimeScaleUpdateRequired = false;
    }

    void RememberState()
    {
        if (!_isTimeScaleUpdateRequired)
            _prevPauseState = ShouldBePaused;
    }
}
