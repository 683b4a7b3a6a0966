using Engine;
using Varnholt.Tools.Collections;

namespace SVCore;

/// <summary>
/// Plays one piece of music at a time. A new one begins when the old one has had time to fade out. A preset can make the music quieter, and
/// can muffle everything by a snapshot of the mixer.
/// </summary>
[Authored]
public sealed class JukeBox
{
    /// <summary>How a preset changes the music.</summary>
    [Authored]
    public sealed class PresetConfiguration
    {
        /// <summary>The value of the music's ducking parameter: 1 leaves the music as it is, 0 makes it quiet.</summary>
        [field: Authored] public float DuckingLevel { get; private set; } = 1;

        [field: Authored] public bool IsPauseSnapshot { get; private set; }

        /// <summary>The snapshot of the mixer, unless it is that of the pause.</summary>
        [field: Authored] public EventReference Snapshot { get; private set; }
    }

    [Authored]
    public sealed class MusicEventsDictionary : EngineSerializedDictionary<MusicType, EventReference>;

    [Authored]
    public sealed class PresetsDictionary : EngineSerializedDictionary<SoundPreset, PresetConfiguration>;

    /// <summary>Seconds between the end of one piece of music and the beginning of the next.</summary>
    public float MusicSwitchPeriod = 1;

    /// <summary>Any piece of music with the ducking parameter, which makes it quiet.</summary>
    public EventReference DuckingParameterEvent;

    public string DuckingParameterName = "Ducking";
    public EventReference PauseSnapshot;
    public MusicEventsDictionary MusicEvents = [];
    public PresetsDictionary Presets = [];

    EventReference _music;   // the piece that was asked for last
    SoundPreset _preset;
    EventInstance _currentInstance, _nextInstance, _snapshot;
    EventReference _snapshotEvent;
    double _nextInstanceTime = -1;
    ParameterId? _duckingParameter;

    /// <summary>Makes an instance of a sound. A missing sound gives an instance that does nothing.</summary>
    internal Func<EventReference, EventInstance> Create { get; set; } = static _ => default;

    /// <param name="own">A piece that is played instead of the usual one of this type.</param>
    public void Play(MusicType type, EventReference own = default)
    {
        var music = own.IsSet ? own : MusicEvents.GetValueOrDefault(type);
        if (music == _music)
            return;
        StopCurrent();
        CancelNext();
        _music = music;
        if (!music.IsSet)
            return;
        _nextInstance = Create(music);
        _nextInstanceTime = Time.UnscaledNow + MusicSwitchPeriod;
    }

    public void SetPreset(SoundPreset preset)
    {
        if (preset == _preset || !Presets.TryGetValue(preset, out var mix))
            return;
        _preset = preset;
        SetDucking(mix.DuckingLevel);
        SetSnapshot(mix.IsPauseSnapshot ? PauseSnapshot : mix.Snapshot);
    }

    public void Tick()
    {
        if (_nextInstanceTime < 0 || Time.UnscaledNow < _nextInstanceTime)
            return;
        _currentInstance = _nextInstance;
        _currentInstance.Start();
        CancelNext();
    }

    void StopCurrent()
    {
        _currentInstance.Stop(StopMode.AllowFadeout);
        _currentInstance.Release();
        _currentInstance = default;
    }

    /// <summary>Forgets the next piece. If it has just begun, it plays on until it is stopped.</summary>
    void CancelNext()
    {
        _nextInstance.Release();
        _nextInstance = default;
        _nextInstanceTime = -1;
    }

    void SetDucking(float level)
    {
        _duckingParameter ??= FindDuckingParameter();
        if (_duckingParameter is { } parameter && _currentInstance.GetParameter(parameter, out _) == SoundResult.Ok)
            _currentInstance.SetParameter(parameter, level);
    }

    ParameterId? FindDuckingParameter()
    {
        if (!SoundSystem.TryGetEvent(DuckingParameterEvent.Path ?? "", out var description))
            return null;
        return description.GetParameter(DuckingParameterName, out var found) == SoundResult.Ok ? found!.Id : null;
    }

    void SetSnapshot(EventReference wanted)
    {
        if (wanted != _snapshotEvent)
        {
            _snapshot.Stop(StopMode.Immediate);
            _snapshot.Release();
            _snapshot = Create(wanted);
            _snapshotEvent = wanted;
        }
        _snapshot.Start();
    }
}
