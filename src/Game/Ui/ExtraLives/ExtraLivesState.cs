using SVCore;

namespace Game.Ui;

/// <param name="pauseGame">The game stands still while the window is open.</param>
/// <param name="onRefill">Leads on when the player has got lives. Without it he goes back to where he was.</param>
public sealed class ExtraLivesData(bool pauseGame, Action? onRefill) : RestorableStateData
{
    public ExtraLivesData() : this(false, null) { }

    public bool PauseGame { get; } = pauseGame;

    public Action? OnRefill { get; } = onRefill;
}

/// <summary>Offers lives to a player who is short of them.</summary>
public sealed class ExtraLivesState : BaseRestorableState
{
    public ExtraLivesData Data => RawData as ExtraLivesData ?? new();

    protected override void CreateDefaultData() => SetData(new ExtraLivesData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIExtraLivesContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UIExtraLivesContext>();
        if (!Data.PauseGame)
            return;
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        Deactivate<UIExtraLivesContext>();
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        base.OnDisableState();
    }
}
