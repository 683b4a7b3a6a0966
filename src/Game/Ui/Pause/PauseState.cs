using SVCore;

namespace Game.Ui;

/// <summary>The level stands still, and the player decides how to go on.</summary>
public sealed class PauseState : BaseState
{
    /// <summary>A shutter that is almost closed hides the window: nobody would see it go.</summary>
    const float CoveredPhase = 0.9f;

    protected override void OnPreload() => Preload<UIPauseContext>();

    protected override void OnActivate()
    {
        Activate<UIPauseContext>();
        CoreHub.PauseManager.Pause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDeactivate()
    {
        Deactivate<UIPauseContext>(CoreHub.ShutterController.Phase > CoveredPhase ? ContextActionFlags.Force | ContextActionFlags.NoAnimation : ContextActionFlags.None);
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
    }
}
