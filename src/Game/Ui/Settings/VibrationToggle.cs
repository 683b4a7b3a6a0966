using Binding;
using Engine;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches vibrations off and on again. Without a controller there are none, and it hides.</summary>
public sealed class VibrationToggle : BaseBindingBehaviourTarget
{
    [InjectMark] readonly SystemModel? _settings;   // null in a window that is shown without the game
    readonly BoolProperty _vibrationMute = new(), _hasController = new();

    protected override void OnEnable() => Show();

    protected override void OnUpdate() => _hasController.Value = Input.ControllerCount > 0;

    public void DoVibrationToggle()
    {
        _settings?.ToggleVibration();
        Show();
    }

    void Show() => _vibrationMute.Value = _settings is { VibrationOff.Value: true };
}
