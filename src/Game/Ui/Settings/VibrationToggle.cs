using Binding;
using Binding.Base;
using Engine;
using GameModels;
using SVCore;

namespace Game.Ui;

/// <summary>A button that switches vibrations off and on again. Without a controller there are none, and it hides.</summary>
public sealed class VibrationToggle : BaseBindingBehaviourTarget
{
    readonly BoolProperty _vibrationMute = new(), _hasController = new();

    static SystemModel Settings => CoreHub.Models.Get<SystemModel>();

    protected override void OnEnable() => _vibrationMute.Value = Settings.VibrationOff;

    protected override void OnUpdate() => _hasController.Value = Input.ControllerCount > 0;

    public void DoVibrationToggle()
    {
        Settings.ToggleVibration();
        _vibrationMute.Value = Settings.VibrationOff;
    }
}
