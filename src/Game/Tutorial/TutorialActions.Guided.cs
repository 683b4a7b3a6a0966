using System.Threading;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

// What lessons ask for again and again.
public sealed partial class TutorialActions
{
    /// <summary>Seconds after which an idle waiter is not going to do it any more.</summary>
    const float SecondsUntilIdle = 0.5f;

    /// <summary>
    /// Asks for a tap on a machine until the waiter has what it gives. He may be refused: nothing is ready yet, or his hands are full.
    /// </summary>
    public async Task AskToFetchAsync(DialogPhraseKey key, ProductionMachineViewPlacement? machine, ItemCode item, CancellationToken token)
    {
        do
            await AskForTapAsync(key, machine, token, PhraseOptions.PauseGame, pauseModelTime: true);
        while (!await IsFetchedAsync(item, token));
    }

    /// <summary>The player waits until the waiter has the thing. False when he has come back without it.</summary>
    public async Task<bool> IsFetchedAsync(ItemCode item, CancellationToken token)
    {
        var (session, hands) = (await WaitForSessionAsync(token), await WaitForWaiterHandsAsync(token) ?? throw new LessonLostException("a waiter"));
        using var noInput = LockInput();
        for (var idle = 0f; idle < SecondsUntilIdle; await Wait.NextFrame(token))
        {
            if (Hold(hands, item, ItemCode.Unknown))
                return true;
            idle = session.AgentManager.HasWork(AgentType.Waiter) ? 0 : idle + Time.Delta;
        }
        return false;
    }

    /// <summary>The player looks on for a moment of real time.</summary>
    public async Task PauseForLookingAsync(float seconds, CancellationToken token)
    {
        using var noInput = LockInput();
        await Wait.UnscaledSeconds(seconds, token);
    }

    /// <summary>Speaks about something that is lit, with an arrow over it, until the player taps.</summary>
    public async Task PresentAsync(DialogPhraseKey key, object? target, CancellationToken token)
    {
        ShowHint(target);
        using (Highlight(target))
            await ShowPhraseAsync(key, PhraseOptions.PauseGame, token: token);
    }
}
