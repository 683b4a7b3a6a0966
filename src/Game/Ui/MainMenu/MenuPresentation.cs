using System.Threading;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>How a widget opens its window by itself when its turn in the menu's queue has come.</summary>
public static class MenuPresentation
{
    /// <summary>Taps go on for a moment when a window has come over what they were meant for.</summary>
    const float NoticeSeconds = 1;

    /// <summary>Ends when the player sees the menu and nothing over it, however long he looks elsewhere. False when nothing may open there by itself.</summary>
    public static async Task<bool> WaitForMenuAsync(CancellationToken token)
    {
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);   // at the start of the game it leaves a little later
        await CoreHub.States.WaitForState<MainMenuState>(token);
        return CoreHub.States.Get<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: true);
    }

    /// <inheritdoc cref="OpenAsync(Func{bool}, Action, CancellationToken)"/>
    public static Task OpenAsync<T>(Func<bool> isWanted, CancellationToken token) where T : BaseState =>
        OpenAsync(isWanted, static () => CoreHub.States.Switch<T>(addToStack: true), token);

    /// <summary>Opens a window over the menu. Ends when the player is back there, so that the next window of the queue waits for this one.</summary>
    /// <param name="isWanted">Asked at the last moment: much can happen while the menu is busy.</param>
    public static async Task OpenAsync(Func<bool> isWanted, Action open, CancellationToken token)
    {
        if (!await WaitForMenuAsync(token) || !isWanted())
            return;
        CoreHub.Input.Disable(typeof(MenuPresentation), NoticeSeconds);
        open();
        await CoreHub.States.WaitForState<MainMenuState>(token);
    }
}
