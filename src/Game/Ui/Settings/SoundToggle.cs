using Binding;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches the sounds off and on again.</summary>
public sealed class SoundToggle : BaseBindingBehaviourTarget
{
    [InjectMark] readonly SystemModel? _settings;   // null in a window that is shown without the game
    readonly BoolProperty _soundMute = new();

    protected override void OnEnable() => Show();

    public void DoSoundToggle()
    {
        _settings?.ToggleSound();
        Show();
    }

    void Show() => _soundMute.Value = _settings is { SoundOff.Value: true };
}
