using SVCore;

namespace Game.Ui;

/// <summary>A window that leads back to where the player was: with its button, with the Back key and with a touch beside it.</summary>
public abstract class ReturningContext : BaseUIContext
{
    [GameHotkey(InputActionType.NavBack)]
    public void Back() => GoBack();

    /// <summary>The same, as the buttons of some templates call it.</summary>
    public void Close() => Back();

    protected override void OnShadowClicked() => Back();
}
