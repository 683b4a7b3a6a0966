using Binding;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches the sounds off and on again.</summary>
public sealed class SoundToggle : BaseBindingBehaviourTarget
{
    [InjectMark] readonly SystemModel _settings = null!;
    readonly BoolProperty _soundMute = new();

    protected override void OnEnable() => _soundMute.Value = _settings.SoundOff;

    public void DoSoundToggle()
    {
        _settings.ToggleSound();
        _soundMute.Value = _settings.SoundOff;
    }
}
