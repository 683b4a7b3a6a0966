using Game.Ui;
using SVCore;

namespace Game.Level;

/// <summary>Shows how a level went.</summary>
public sealed partial class LevelResultState : BaseRestorableState
{
    public LevelResult Data => (RawData as LevelResult)!;

    protected override void OnEnableState()
    {
        base.OnEnableState();
        CoreHub.PauseManager.Reset();
        CoreHub.SoundController.SetPreset(SoundPreset.LevelEnd);
    }
}
