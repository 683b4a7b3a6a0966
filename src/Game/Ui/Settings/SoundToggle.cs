using Binding;
using Binding.Base;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches the sounds off and on again.</summary>
public sealed class SoundToggle : BaseBindingBehaviourTarget
{
    readonly BoolProperty _soundMute = new();

    static SystemModel Settings => CoreHub.Models.Get<SystemModel>();

    protected override void OnEnable() => _soundMute.Value = Settings.SoundOff;

    public void DoSoundToggle()
    {
        Settings.ToggleSound();
        _soundMute.Value = Settings.SoundOff;
    }
}
