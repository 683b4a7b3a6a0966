using SVCore;

namespace Game.Ui;

/// <summary>A window that leads back to where the player was: with its button, with the Back key and with a touch beside it.</summary>
public abstract class ReturningContext : BaseUIContext
{
    [GameHotkey(InputActionType.NavBack)]
    public void Back() => GoBack();

    /// <summary>Another name for <see cref="Back"/>, which the buttons of some templates use.</summary>
    public void Close() => Back();

    protected override void OnShadowClicked() => Back();
}
