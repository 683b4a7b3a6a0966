using System.Threading;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>How a widget opens its window by itself when its turn in the menu's queue has come.</summary>
public static class MenuPresentation
{
    /// <summary>Ends when the player sees the menu and nothing over it, however long he looks elsewhere. False when nothing may open there by itself.</summary>
    public static async Task<bool> WaitForMenuAsync(CancellationToken token)
    {
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);   // at the start of the game it leaves a little later
        await CoreHub.States.WaitForState<MainMenuState>(token);
        return CoreHub.States.Get<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: true);
    }

    /// <summary>Opens the state over the menu. Ends when the player is back there, so that the next window of the queue waits for this one.</summary>
    /// <param name="isWanted">Asked at the last moment: much can happen while the menu is busy.</param>
    public static async Task OpenAsync<T>(Func<bool> isWanted, CancellationToken token) where T : BaseState
    {
        if (!await WaitForMenuAsync(token) || !isWanted())
            return;
        CoreHub.States.Switch<T>(addToStack: true);
        await CoreHub.States.WaitForState<MainMenuState>(token);
    }
}
