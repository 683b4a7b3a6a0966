namespace Engine;

/// <summary>
/// The state behind an <see cref="EventInstance"/>. It runs on the frame clock alone, so that code that
/// waits for the end of a sound goes on in the same way with, without and far faster than a sound device.
/// Used again after its end; the generation tells old instances from new ones.
/// </summary>
sealed class EventPlayback
{
    float[] _parameters = [];
    double _left;
    bool _released;

    public EventDescription Event { get; private set; } = null!;

    public int Generation { get; private set; }

    public PlaybackState State { get; private set; } = PlaybackState.Stopped;

    public float Volume { get; set; }

    public float Pitch { get; set; }

    public bool IsPaused { get; set; }

    /// <summary>Seconds since the event's beginning.</summary>
    public double Position { get; private set; }

    public SoundAttributes3D? Place { get; set; }

    public bool IsFree => _released && State == PlaybackState.Stopped;

    public void Prepare(EventDescription description)
    {
        Event = description;
        Volume = Pitch = 1;
        IsPaused = _released = false;
        Position = 0;
        Place = null;
        if (_parameters.Length < description.Parameters.Count)
            _parameters = new float[description.Parameters.Count];
        for (int i = 0; i < description.Parameters.Count; i++)
            _parameters[i] = description.Parameters[i].Default;
    }

    public void Start()
    {
        if (State != PlaybackState.Stopped)
            Position = 0;
        State = PlaybackState.Starting;
    }

    public void Stop(StopMode mode)
    {
        if (State == PlaybackState.Stopped)
            return;
        if (mode == StopMode.Immediate || Event.Fade <= 0)
            End();
        else if (State != PlaybackState.Stopping)
            RunOut(Event.Fade);
    }

    public void Release()
    {
        _released = true;
        if (IsFree)
            Forget();
    }

    /// <summary>Makes every instance that still points here invalid.</summary>
    public void Forget()
    {
        Generation++;
        State = PlaybackState.Stopped;
        _released = true;
    }

    public void Seek(double seconds) => Position = Math.Max(0, seconds);

    public void Update(double seconds)
    {
        if (IsPaused || Event.Bus.StandsStill)
            return;
        switch (State)
        {
            case PlaybackState.Starting:
                State = PlaybackState.Playing;
                break;
            case PlaybackState.Playing:
                Position += seconds * Pitch;
                if (Event.Loops && IsToldToStop)
                    RunOut(Event.Tail);
                else if (Event.Loops && Event.Seconds > 0)
                    Position %= Event.Seconds;
                else if (!Event.Loops && Position >= Event.Seconds)
                    End();
                break;
            case PlaybackState.Stopping:
                _left -= seconds;
                if (_left <= 0)
                    End();
                break;
        }
    }

    public SoundResult SetParameter(ParameterId id, float value)
    {
        int index = Event.IndexOf(id);
        if (index < 0)
            return SoundResult.UnknownParameter;
        _parameters[index] = value;
        return SoundResult.Ok;
    }

    public SoundResult GetParameter(ParameterId id, out float value)
    {
        int index = Event.IndexOf(id);
        value = index < 0 ? 0 : _parameters[index];
        return index < 0 ? SoundResult.UnknownParameter : SoundResult.Ok;
    }

    bool IsToldToStop => GetParameter(SoundSystem.StopParameter, out float stop) == SoundResult.Ok && stop >= 0.5f;

    void RunOut(float seconds)
    {
        State = PlaybackState.Stopping;
        _left = seconds;
    }

    void End()
    {
        State = PlaybackState.Stopped;
        Position = 0;
        if (_released)
            Forget();
    }
}
