using Engine;

namespace SVCore;

/// <summary>
/// The game stands still while anybody asks for it: windows, states, tutorials, each in its own name. Time starts and
/// stops with the next <see cref="Update"/>, and never starts while it is locked.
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

    /// <summary>What the clock shows now; a change that is still to come does not count yet.</summary>
    public bool IsPaused => _isTimeScaleUpdateRequired ? _prevPauseState : ShouldBePaused;

    public bool ShouldBePaused => _pauseCaller.Count > 0;

    /// <summary>A holder that pauses twice must let go twice.</summary>
    /// <param name="callGeneration">A later generation than that of the holder's first request starts the count anew.</param>
    /// <param name="forceSingleRefCounter">However often the holder has paused, one release is enough.</param>
    public void Pause(object holder, int callGeneration = 0, bool forceSingleRefCounter = false)
    {
        RememberState();
        if (!_pauseCaller.TryGetValue(holder, out var request))
            _pauseCaller.Add(holder, request = new(callGeneration));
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

    /// <summary>Lets go for everybody.</summary>
    public void Reset()
    {
        RememberState();
        _pauseCaller.Clear();
        _isTimeScaleUpdateRequired = true;
    }

    /// <summary>While locked, time does not start again; it can still be stopped.</summary>
    public void SetLocked(bool locked) => _isLocked = locked;

    /// <summary>Numbers for holders that come back again and again.</summary>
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
