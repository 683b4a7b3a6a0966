using Engine;

namespace SVCore;

/// <summary>A sound of an object, which its animations and buttons start and stop.</summary>
public sealed class SoundMonoInstance : Behaviour
{
    public EventReference Sound;

    SoundInstanceGroup? _group;
    SoundInstance? _instance;

    public void PlaySound() => _instance?.Start();

    public void StopSound() => _instance?.Stop(StopMode.AllowFadeout);

    protected override void OnWake()
    {
        if (!Sound.IsSet)
        {
            Enabled = false;
            return;
        }
        _group = new();
        _instance = _group.CreateInstance(Sound);
    }

    protected override void OnDisable() => _instance?.Stop(StopMode.Immediate);

    protected override void OnDestroy() => _group?.Dispose();
}
