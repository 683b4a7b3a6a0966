using Binding;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches the music off and on again.</summary>
public sealed class MusicToggle : BaseBindingBehaviourTarget
{
    [InjectMark] readonly SystemModel? _settings;   // null in a window that is shown without the game
    readonly BoolProperty _musicMute = new();

    protected override void OnEnable() => Show();

    public void DoMusicToggle()
    {
        _settings?.ToggleMusic();
        Show();
    }

    void Show() => _musicMute.Value = _settings is { MusicOff.Value: true };
}
