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

    /// <inheritdoc cref="OpenAsync(Func{bool}, Action, CancellationToken, bool)"/>
    public static Task OpenAsync<T>(Func<bool> isWanted, CancellationToken token, bool leadsIntoLevel = false) where T : BaseState =>
        OpenAsync(isWanted, static () => CoreHub.States.Open<T>(), token, leadsIntoLevel);

    /// <summary>Opens a window over the menu. It ends when the player is back there, and then comes the next window of the queue.</summary>
    /// <param name="isWanted">Asked at the last moment: much can happen while the menu is busy.</param>
    /// <param name="leadsIntoLevel">
    /// True when a level can be played from there. While the end of a season waits to be shown, such a window stays closed, for the medals
    /// of that level would be lost with the season.
    /// </param>
    public static async Task OpenAsync(Func<bool> isWanted, Action open, CancellationToken token, bool leadsIntoLevel = false)
    {
        if (!await WaitForMenuAsync(token))
            return;
        var isSeasonFirst = leadsIntoLevel && CoreHub.GameScheduler.IsScheduled(WindowPriority.BattlepassCompletion);
        if (isSeasonFirst || !isWanted())
            return;
        CoreHub.ContextManager.Get<UnaskedWindowsContext>().Open(open);
        await CoreHub.States.WaitForState<MainMenuState>(token);
    }
}
