using Binding;
using Engine;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches vibrations off and on again. Without a controller there are none, and it hides.</summary>
public sealed class VibrationToggle : BaseBindingBehaviourTarget
{
    [InjectMark] readonly SystemModel _settings = null!;
    readonly BoolProperty _vibrationMute = new(), _hasController = new();

    protected override void OnEnable() => _vibrationMute.Value = _settings.VibrationOff;

    protected override void OnUpdate() => _hasController.Value = Input.ControllerCount > 0;

    public void DoVibrationToggle()
    {
        _settings.ToggleVibration();
        _vibrationMute.Value = _settings.VibrationOff;
    }
}
