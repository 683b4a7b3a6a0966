using Engine;

namespace Game.World;

/// <summary>Lets an animation play particles: it only has to change a flag.</summary>
[Requires(typeof(ParticleSystem))]
public sealed class ParticlePlayExposer : Behaviour
{
    public bool IsPlaying;

    /// <summary>True when particles vanish as soon as they are stopped. Otherwise those that fly finish their way.</summary>
    public bool ClearOnStop;

    bool _appliedState;
    ParticleSystem _particleSystem = null!;

    protected override void OnWake() => _particleSystem = Get<ParticleSystem>()!;

    protected override void OnStart() => Apply(IsPlaying);

    protected override void OnUpdate()
    {
        if (IsPlaying != _appliedState)
            Apply(IsPlaying);
    }

    public void Apply(bool playing)
    {
        _appliedState = playing;
        if (playing)
            _particleSystem.Play();
        else
            _particleSystem.Stop(clear: ClearOnStop);
    }
}
