namespace Engine;

/// <summary>
/// One playing, or one that could be played, of an event. The empty value is an instance that is not
/// there: every call on it does nothing and answers <see cref="SoundResult.InvalidInstance"/>.
/// A released instance stays valid until it has ended.
/// </summary>
public readonly struct EventInstance : IEquatable<EventInstance>
{
    readonly EventPlayback? _playback;
    readonly int _generation;

    internal EventInstance(EventPlayback playback)
    {
        _playback = playback;
        _generation = playback.Generation;
    }

    public bool IsValid => _playback != null && _playback.Generation == _generation;

    /// <summary>What the instance does; stopped when it is not there.</summary>
    public PlaybackState PlaybackState => Live?.State ?? PlaybackState.Stopped;

    /// <summary>How loud the instance is; 1 is as authored.</summary>
    public float Volume
    {
        get => Live?.Volume ?? 0;
        set
        {
            if (Live is { } playback)
                playback.Volume = Loudness.Sane(value);
        }
    }

    /// <summary>How high it is; 2 is an octave up and twice as fast.</summary>
    public float Pitch
    {
        get => Live?.Pitch ?? 0;
        set
        {
            if (Live is { } playback)
                playback.Pitch = value > 0.1f ? Math.Min(value, 8) : 0.1f;
        }
    }

    public bool IsPaused
    {
        get => Live is { IsPaused: true };
        set
        {
            if (Live is { } playback)
                playback.IsPaused = value;
        }
    }

    /// <summary>Milliseconds since the event's beginning. Set it before a start to begin there.</summary>
    public int TimelinePosition
    {
        get => (int)((Live?.Position ?? 0) * 1000);
        set => Live?.Seek(value / 1000.0);
    }

    EventPlayback? Live => IsValid ? _playback : null;

    /// <summary>Plays from the beginning, also when it is playing already.</summary>
    public SoundResult Start()
    {
        Live?.Start();
        return Answer;
    }

    public SoundResult Stop(StopMode mode)
    {
        Live?.Stop(mode);
        return Answer;
    }

    /// <summary>Gives the instance back: at once when it is silent, else when it has ended.</summary>
    public SoundResult Release()
    {
        var answer = Answer;
        Live?.Release();
        return answer;
    }

    public SoundResult GetDescription(out EventDescription? description)
    {
        description = Live?.Event;
        return Answer;
    }

    public SoundResult SetParameter(ParameterId id, float value) =>
        Live?.SetParameter(id, value) ?? SoundResult.InvalidInstance;

    public SoundResult SetParameter(string name, float value) => SetParameter(SoundSystem.GetParameterId(name), value);

    public SoundResult GetParameter(ParameterId id, out float value)
    {
        value = 0;
        return Live?.GetParameter(id, out value) ?? SoundResult.InvalidInstance;
    }

    public SoundResult GetParameter(string name, out float value) =>
        GetParameter(SoundSystem.GetParameterId(name), out value);

    /// <summary>Puts the sound to the left or right of the listener.</summary>
    public SoundResult Set3DAttributes(in SoundAttributes3D attributes)
    {
        if (Live is { } playback)
            playback.Place = attributes;
        return Answer;
    }

    SoundResult Answer => IsValid ? SoundResult.Ok : SoundResult.InvalidInstance;

    public bool Equals(EventInstance other) => _playback == other._playback && _generation == other._generation;

    public override bool Equals(object? other) => other is EventInstance instance && Equals(instance);

    public override int GetHashCode() => HashCode.Combine(_playback, _generation);

    public static bool operator ==(EventInstance left, EventInstance right) => left.Equals(right);

    public static bool operator !=(EventInstance left, EventInstance right) => !left.Equals(right);

    public override string ToString() => Live?.Event.Path ?? "no event";
}
