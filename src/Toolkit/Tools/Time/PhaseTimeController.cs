namespace Varnholt.Tools;

/// <summary>Turns a clock into a phase from 0 to 1 that plays once or in a loop and can be paused.</summary>
public sealed class PhaseTimeController
{
    const double ShortestLength = 0.001;

    /// <summary>Whether the phase runs from 1 to 0 instead.</summary>
    public bool IsReversed;
    public PhaseControllerWorkMode WorkMode;
    public PhaseControllerTimerMode TimerMode;

    float _phase;
    double _lastRequested;
    double _startTime;
    double _timePassed;
    double _length;
    bool _paused;
    bool _active;
    bool _finished;

    /// <param name="length">Seconds from phase 0 to phase 1.</param>
    /// <param name="suspended">Waits for <see cref="Play"/>.</param>
    public PhaseTimeController(PhaseControllerTimerMode timerMode, PhaseControllerWorkMode workMode, double length, bool suspended)
    {
        TimerMode = timerMode;
        WorkMode = workMode;
        Length = length;
        _paused = suspended;
        _active = !suspended;
        if (_active)
            _startTime = GetTime();
    }

    public double Length
    {
        get => _length;
        set => _length = Math.Max(value, ShortestLength);
    }

    public bool IsActive => _active;

    /// <summary>Whether the clock stands still. Pausing keeps the time passed; only <see cref="Play"/> goes on from there.</summary>
    public bool IsPaused
    {
        get => _paused;
        set
        {
            if (value == _paused)
                return;

            _paused = value;
            if (value)
            {
                _timePassed = GetTime() - _startTime;
                _active = false;
            }
            else
            {
                _startTime = GetTime() - _timePassed;
            }
        }
    }

    /// <summary>Whether the phase is at its end. Setting it jumps there; clearing it does nothing.</summary>
    public bool IsFinished
    {
        get => _finished;
        set
        {
            if (!value)
                return;
            _paused = false;
            _active = false;
            _finished = true;
            _phase = 1;
        }
    }

    /// <summary>Starts from 0, or goes on where it was paused.</summary>
    public void Play()
    {
        _active = true;
        _finished = false;
        if (!_paused)
            _timePassed = 0;
        _startTime = GetTime() - _timePassed;
        _paused = false;
    }

    public void Reset()
    {
        _finished = false;
        _paused = false;
        _active = false;
        _phase = 0;
        _lastRequested = 0;
    }

    public double GetTime() => TimerMode switch
    {
        PhaseControllerTimerMode.RealTime => TimeTools.StaticRealTime,
        PhaseControllerTimerMode.UnscaledTime => TimeTools.DoubleTimeS,
        _ => TimeTools.DoubleTimeS_Scaled,
    };

    public float GetPhase()
    {
        double now = GetTime();
        if (_active && now != _lastRequested)
            Advance(now);
        _lastRequested = now;
        return IsReversed ? 1 - _phase : _phase;
    }

    void Advance(double now)
    {
        double phase = (now - _startTime) / _length;
        _phase = (float)phase;
        if (phase <= 1)
            return;

        double fraction = phase - Math.Truncate(phase);
        switch (WorkMode)
        {
            case PhaseControllerWorkMode.Once:
                Finish(1);
                break;
            case PhaseControllerWorkMode.OnceBack when phase > 2:
                Finish(0);
                break;
            case PhaseControllerWorkMode.Looped:
                _phase = (float)fraction;
                break;
            case PhaseControllerWorkMode.LoopedBack when phase > 2:
                _phase = (float)fraction;
                _startTime = now - _length * fraction;
                break;
            default:
                _phase = (float)(2 - phase);
                break;
        }
    }

    void Finish(float phase)
    {
        _active = false;
        _finished = true;
        _phase = phase;
    }
}
