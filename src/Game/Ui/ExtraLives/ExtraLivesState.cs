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
public sealed class ExtraLivesState : PausingWindowState<UIExtraLivesContext>
{
    public ExtraLivesData Data => RawData as ExtraLivesData ?? new();

    protected override void CreateDefaultData() => SetData(new ExtraLivesData());

    protected override bool PausesGame => Data.PauseGame;
}
