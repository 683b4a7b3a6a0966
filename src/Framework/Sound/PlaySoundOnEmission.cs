using Engine;

namespace SVCore;

/// <summary>Is heard from the moment at which the particle system beside it has particles.</summary>
public sealed class PlaySoundOnEmission : Behaviour
{
    const int FramesBeforeFade = 2;   // what has hardly begun needs no fade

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

    /// <summary>Without its object no particles are seen. A short sound may end, but nobody would be left to stop a loop.</summary>
    protected override void OnDisable()
    {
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
