using Binding;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>A sound that can be heard while the answer is yes and its object can be seen, from its beginning each time.</summary>
public class SoundEventBoolBinding : BoolBinding
{
    public EventReference Event;

    bool _isPlaying;

    /// <summary>The sound is made when it is first heard, and is not valid before.</summary>
    protected EventInstance Sound { get; private set; }

    protected override void OnValueUpdated(bool instant)
    {
        if (HasValue && BoolValue && IsActiveAndEnabled)
            StartSound();
        else
            StopSound();
    }

    protected override void OnEnable() => OnValueUpdated(true);

    protected override void OnDisable() => StopSound();

    void StartSound()
    {
        if (_isPlaying)
            return;
        if (!Sound.IsValid)
            Sound = SoundController.Instance?.CreateSoundEvent(Event) ?? default;
        if (!Sound.IsValid)
            return;
        var sound = Sound;
        sound.TimelinePosition = 0;
        sound.Start();
        _isPlaying = true;
    }

    void StopSound()
    {
        if (!_isPlaying)
            return;
        Sound.Stop(StopMode.AllowFadeout);
        _isPlaying = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        StopSound();
        Sound.Release();
    }
}
