using Binding;
using Binding.Base;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches the music off and on again.</summary>
public sealed class MusicToggle : BaseBindingBehaviourTarget
{
    readonly BoolProperty _musicMute = new();

    static SystemModel Settings => CoreHub.Models.Get<SystemModel>();

    protected override void OnEnable() => _musicMute.Value = Settings.MusicOff;

    public void DoMusicToggle()
    {
        Settings.ToggleMusic();
        _musicMute.Value = Settings.MusicOff;
    }
}
