using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// A sound that a view plays, stops and steers for as long as the view exists. <see cref="SoundInstanceGroup"/> makes and ends it.
/// </summary>
public sealed class SoundInstance
{
    internal const string LogGroup = "Sound";

    readonly List<SoundParameter> _parameters = [];
    EventInstance _eventInstance;

    /// <exception cref="KeyNotFoundException">There is no such event.</exception>
    public SoundInstance(string path) : this(SoundSystem.CreateInstance(path)) { }

    /// <inheritdoc cref="SoundInstance(string)"/>
    public SoundInstance(EventReference reference) : this(SoundSystem.CreateInstance(reference)) { }

    SoundInstance(EventInstance instance)
    {
        _eventInstance = instance;
        if (instance.GetDescription(out var description) == SoundResult.Ok)
            description!.LoadSampleData();
    }

    public bool IsPlaying => _eventInstance.PlaybackState is PlaybackState.Playing or PlaybackState.Starting;

    public void Start() => _eventInstance.Start();

    public void Stop(StopMode mode) => _eventInstance.Stop(mode);

    /// <summary>Starts or stops the sound, unless it plays or is silent already.</summary>
    public void SetPlaying(bool play)
    {
        if (!_eventInstance.IsValid || play == IsPlaying)
            return;
        if (play)
            Start();
        else
            Stop(StopMode.Immediate);
    }

    /// <summary>Ends the sound for good.</summary>
    public void Release()
    {
        if (!_eventInstance.IsValid)
            return;
        _eventInstance.Stop(StopMode.Immediate);
        _eventInstance.Release();
        _eventInstance = default;
        _parameters.Clear();
    }

    public void Set3DAttributes(in SoundAttributes3D attributes) => _eventInstance.Set3DAttributes(attributes);

    /// <summary>Gives a handle to steer a parameter of the sound. If the sound has no such parameter, the handle does nothing.</summary>
    public SoundParameterHandle AddParameter(string name)
    {
        _parameters.Add(new(this, name, logsFailures: false));
        return new(this, _parameters.Count - 1);
    }

    public float GetParameter(ParameterId id)
    {
        _eventInstance.GetParameter(id, out var value);
        return value;
    }

    public float GetParameter(string name)
    {
        _eventInstance.GetParameter(name, out var value);
        return value;
    }

    public void SetParameter(SoundParameter parameter, float value)
    {
        if (!parameter.Failed)
            _eventInstance.SetParameter(parameter.Id, value);
    }

    public void SetParameter(int index, float value) => SetParameter(_parameters[index], value);

    public bool TryGetDescription([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out EventDescription? description)
    {
        var result = _eventInstance.GetDescription(out description);
        if (result != SoundResult.Ok)
            Prod.Print(AlertLevel.Error, LogGroup, $"{_eventInstance} has no description: {result}");
        return result == SoundResult.Ok;
    }

    public override string ToString() => _eventInstance.ToString();
}
