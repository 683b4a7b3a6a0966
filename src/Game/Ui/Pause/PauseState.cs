using SVCore;

namespace Game.Ui;

/// <summary>The level stands still, and the player decides how to go on.</summary>
public sealed class PauseState : BaseState
{
    const float CoveredPhase = 0.9f;   // the blind is almost closed, and nobody would see the window go

    protected override void OnPreload() => Preload<UIPauseContext>();

    protected override void OnActivate()
    {
        Activate<UIPauseContext>();
        CoreHub.PauseManager.Pause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDeactivate()
    {
        var isCovered = CoreHub.ShutterController.Phase > CoveredPhase;
        Deactivate<UIPauseContext>(isCovered ? ContextActionFlags.Force | ContextActionFlags.NoAnimation : ContextActionFlags.None);
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
    }
}
