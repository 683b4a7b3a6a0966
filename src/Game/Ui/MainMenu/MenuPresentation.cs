using System.Threading;
using Engine;
using Game.Startup;
using SVCore;

namespace Game.Ui;

/// <summary>How a widget opens its window by itself when its turn in the menu's queue has come.</summary>
public static class MenuPresentation
{
    /// <summary>Nothing holds windows back that the player has not asked for.</summary>
    public static bool IsAllowed => CoreHub.States.Get<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: true);

    /// <summary>Opens the state over the menu. Ends when the player is back there, so that the next window of the queue waits for this one.</summary>
    /// <param name="isWanted">Asked at the last moment: much can happen while the menu is busy.</param>
    public static async Task OpenAsync<T>(Func<bool> isWanted, CancellationToken token) where T : BaseState
    {
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);   // the game has only just begun
        if (!IsAllowed)
            return;
        await CoreHub.States.WaitForState<MainMenuState>(token);
        if (!isWanted())
            return;
        CoreHub.States.Switch<T>(addToStack: true);
        await CoreHub.States.WaitForState<MainMenuState>(token);
    }
}
