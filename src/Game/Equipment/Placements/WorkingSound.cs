using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>The sounds of the equipment on the same object while it works. Each ends by itself when it is told so.</summary>
public abstract class WorkingSound : Behaviour
{
    readonly SoundInstanceGroup _sounds = new();
    readonly List<(SoundInstance Sound, SoundParameterHandle Stop)> _loops = [];
    IDisposable? _subscription;

    /// <param name="isWorking">Whether the equipment works; none where there is no equipment.</param>
    /// <param name="events">The sounds that content has chosen, the main one first.</param>
    protected void Follow(IObservable<bool>? isWorking, params ReadOnlySpan<EventReference> events)
    {
        foreach (var one in events)
            if (one.IsSet && _sounds.CreateInstance(one) is { } sound)
                _loops.Add((sound, sound.AddParameter("Stop")));
        if (isWorking == null || _loops.Count == 0)
            Enabled = false;
        else
            _subscription = isWorking.Subscribe(Play);
    }

    void Play(bool isWorking)
    {
        foreach (var (sound, stop) in _loops)
        {
            stop.SetValue(isWorking ? 0 : 1);
            if (isWorking)
                sound.Start();
        }
    }

    protected override void OnDisable()
    {
        foreach (var (sound, stop) in _loops)
        {
            stop.SetValue(0);
            sound.Stop(StopMode.Immediate);
        }
    }

    protected override void OnDestroy()
    {
        _subscription?.Dispose();
        _sounds.Dispose();
    }
}
