using System.Threading;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Lets a widget open its window by itself when its turn in the menu's queue has come.</summary>
public static class MenuPresentation
{
    /// <summary>Ends when the player sees the menu and nothing over it, however long he looks elsewhere.</summary>
    /// <returns>False when nothing may open there by itself.</returns>
    public static async Task<bool> WaitForMenuAsync(CancellationToken token)
    {
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);   // at the start of the game it leaves a little later
        await CoreHub.States.WaitForState<MainMenuState>(token);
        return CoreHub.States.Get<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: true);
    }

    /// <summary>
    /// True unless the end of a season waits to be shown. Until then no window opens by itself that leads into a level, for the medals of
    /// that level would be lost with the season.
    /// </summary>
    public static bool MayLeadIntoLevel => !CoreHub.GameScheduler.IsScheduled(WindowPriority.BattlepassCompletion);

    /// <inheritdoc cref="OpenAsync(Func{bool}, Action, CancellationToken)"/>
    public static Task OpenAsync<T>(Func<bool> isWanted, CancellationToken token) where T : BaseState =>
        OpenAsync(isWanted, static () => CoreHub.States.Switch<T>(addToStack: true), token);

    /// <summary>Opens a window over the menu. It ends when the player is back there, and then comes the next window of the queue.</summary>
    /// <param name="isWanted">Asked at the last moment: much can happen while the menu is busy.</param>
    public static async Task OpenAsync(Func<bool> isWanted, Action open, CancellationToken token)
    {
        if (!await WaitForMenuAsync(token) || !isWanted())
            return;
        CoreHub.States.SwitchUnasked(open);
        await CoreHub.States.WaitForState<MainMenuState>(token);
    }
}
