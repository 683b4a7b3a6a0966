namespace Engine;

/// <summary>
/// The state behind an <see cref="EventInstance"/>. It runs on the frame clock alone, so that code that
/// waits for the end of a sound goes on in the same way with, without and far faster than a sound device.
/// Used again after its end; the generation tells old instances from new ones.
/// </summary>
sealed class EventPlayback
{
    readonly EventVoice _voice = new();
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

    public bool StandsStill => IsPaused || SoundSystem.IsPaused || Event.Bus.StandsStill;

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
        _voice.Stop(0);
        _voice.Begin(this);
    }

    public void Stop(StopMode mode)
    {
        if (State == PlaybackState.Stopped)
            return;
        if (mode == StopMode.Immediate || Event.Fade <= 0)
            End();
        else if (State != PlaybackState.Stopping)
            RunOut(Event.Fade, Event.Fade);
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
        _voice.Stop(0);
    }

    public void Seek(double seconds) => Position = Math.Max(0, seconds);

    public void Update(double seconds)
    {
        // First, for at its end it lets go of a voice that must not be held any more.
        if (State != PlaybackState.Stopped)
            _voice.Update(this);
        if (!StandsStill)
            Advance(seconds);
    }

    void Advance(double seconds)
    {
        switch (State)
        {
            case PlaybackState.Starting:
                State = PlaybackState.Playing;
                break;
            case PlaybackState.Playing:
                Position += seconds * Pitch;
                if (Event.Loops)
                    GoRound();
                else if (Position >= Event.Seconds)
                {
                    _voice.LetGo();      // its last note is over, and the room may ring on
                    End();
                }
                break;
            case PlaybackState.Stopping:
                _left -= seconds;
                if (_left <= 0)
                    End();
                break;
        }
    }

    void GoRound()
    {
        if (GetParameter(SoundSystem.StopParameter, out float stop) == SoundResult.Ok && stop >= 0.5f)
        {
            RunOut(Event.Fade, Event.Tail);
            _voice.PlayEnd(this);
        }
        else if (Event.Seconds > 0)
        {
            Position %= Event.Seconds;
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
        value = index < 0 ? 0 : ValueOf(index);
        return index < 0 ? SoundResult.UnknownParameter : SoundResult.Ok;
    }

    /// <summary>The value of the event's parameter at this place in its list.</summary>
    public float ValueOf(int index) =>
        Event.Parameters[index].IsGlobal ? SoundSystem.GetParameter(Event.Parameters[index]) : _parameters[index];

    void RunOut(float fade, float seconds)
    {
        State = PlaybackState.Stopping;
        _left = seconds;
        _voice.Stop(fade);
    }

    void End()
    {
        _voice.Stop(0);
        State = PlaybackState.Stopped;
        Position = 0;
        if (_released)
            Forget();
    }
}
