using Engine;

namespace SVCore;

/// <summary>Plays a sound when the particle system beside it begins to have particles.</summary>
public sealed class PlaySoundOnEmission : Behaviour
{
    const int FramesBeforeFade = 2;   // a sound that has just begun ends without a fade

    public bool StopOnDisable;
    public EventReference Sound;

    ParticleSystem? _particles;
    EventInstance _instance;
    long _startFrame;
    bool _emitting;

    protected override void OnWake() => _particles = Get<ParticleSystem>();

    protected override void OnUpdate()
    {
        var emits = _particles != null && _particles.IsRunning() && _particles.ParticleCount > 0;
        if (emits == _emitting)
            return;
        _emitting = emits;
        if (emits)
            Play();
        else if (StopOnDisable)
            Stop();
    }

    protected override void OnDisable()
    {
        // A short sound may play to its end, but a loop would never end.
        if (_emitting && StopOnDisable || Loops)
            Stop();
        _emitting = false;
    }

    protected override void OnDestroy() => _instance.Release();

    bool Loops => _instance.GetDescription(out var description) == SoundResult.Ok && description!.Loops;

    void Play()
    {
        _startFrame = Time.FrameCount;
        if (!_instance.IsValid)
        {
            _instance = SoundController.Instance?.CreateSoundEvent(Sound, start: true) ?? default;
            return;
        }
        _instance.TimelinePosition = 0;
        _instance.Start();
    }

    void Stop()
    {
        _instance.Stop(Time.FrameCount - _startFrame < FramesBeforeFade ? StopMode.Immediate : StopMode.AllowFadeout);
        _instance.Release();
        _instance = default;
    }
}
