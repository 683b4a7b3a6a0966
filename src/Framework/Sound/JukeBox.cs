using Engine;
using Varnholt.Tools.Collections;

namespace SVCore;

/// <summary>
/// Plays one piece of music at a time. A new one begins when the old one has had time to fade out. It also mixes: music steps
/// back, and a snapshot muffles it, as long as a preset says so.
/// </summary>
[Authored]
public sealed class JukeBox
{
    /// <summary>What a preset does to the music.</summary>
    [Authored]
    public sealed class PresetConfiguration
    {
        /// <summary>1 leaves the music as it is, 0 lets it step back.</summary>
        [field: Authored] public float DuckingLevel { get; private set; } = 1;

        [field: Authored] public bool IsPauseSnapshot { get; private set; }

        /// <summary>Another snapshot than that of the pause.</summary>
        [field: Authored] public EventReference Snapshot { get; private set; }
    }

    [Authored]
    public sealed class MusicEventsDictionary : EngineSerializedDictionary<MusicType, EventReference>;

    [Authored]
    public sealed class PresetsDictionary : EngineSerializedDictionary<SoundPreset, PresetConfiguration>;

    /// <summary>Seconds from the wish for another music to its beginning.</summary>
    public float MusicSwitchPeriod = 1;

    /// <summary>An event that has the parameter by which music steps back.</summary>
    public EventReference DuckingParameterEvent;

    public string DuckingParameterName = "Ducking";
    public EventReference PauseSnapshot;
    public MusicEventsDictionary MusicEvents = [];
    public PresetsDictionary Presets = [];

    EventReference _music;   // the one asked for last
    SoundPreset _preset;
    EventInstance _currentInstance, _nextInstance, _snapshot;
    EventReference _snapshotEvent;
    double _nextInstanceTime = -1;
    ParameterId? _duckingParameter;

    /// <summary>Makes a sound, or one that is not there.</summary>
    internal Func<EventReference, EventInstance> Create { get; set; } = static _ => default;

    /// <param name="own">Instead of what is played for that type everywhere else.</param>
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

    /// <summary>One that has just begun is only given back: it plays on until it is stopped.</summary>
    void CancelNext()
    {
        _nextInstance.Release();
        (_nextInstance, _nextInstanceTime) = (default, -1);
    }

    void SetDucking(float level)
    {
        _duckingParameter ??= FindDuckingParameter();
        if (_duckingParameter is { } parameter && _currentInstance.GetParameter(parameter, out _) == SoundResult.Ok)
            _currentInstance.SetParameter(parameter, level);
    }

    ParameterId? FindDuckingParameter() =>
        SoundSystem.TryGetEvent(DuckingParameterEvent.Path ?? "", out var description) && description.GetParameter(DuckingParameterName, out var found) == SoundResult.Ok
            ? found!.Id
            : null;

    void SetSnapshot(EventReference wanted)
    {
        if (wanted != _snapshotEvent)
        {
            _snapshot.Stop(StopMode.Immediate);
            _snapshot.Release();
            (_snapshot, _snapshotEvent) = (Create(wanted), wanted);
        }
        _snapshot.Start();
    }
}
