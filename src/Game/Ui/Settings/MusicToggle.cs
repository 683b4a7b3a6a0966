using Binding;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches the music off and on again.</summary>
public sealed class MusicToggle : BaseBindingBehaviourTarget
{
    [InjectMark] readonly SystemModel _settings = null!;
    readonly BoolProperty _musicMute = new();

    protected override void OnEnable() => _musicMute.Value = _settings.MusicOff;

    public void DoMusicToggle()
    {
        _settings.ToggleMusic();
        _musicMute.Value = _settings.MusicOff;
    }
}
