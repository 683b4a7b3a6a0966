namespace SVCore;

/// <summary>A state that shows one window, for which the game can stand still.</summary>
public abstract class PausingWindowState<TWindow> : RestorableWindowState<TWindow> where TWindow : BaseContext
{
    protected abstract bool PausesGame { get; }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        if (!PausesGame)
            return;
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        base.OnDisableState();
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
    }
}
