using System.Threading;
using Engine;
using Game.Level;
using SVCore;

namespace Game.Ui;

/// <summary>What happens between losing a level and its end: the player is told why, and may buy a second chance.</summary>
public sealed class LevelFailFlow(SecondChanceController controller, GameEvents events, GameFeatures gameFeatures)
{
    /// <summary>While it runs nobody else can end the level.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>Who leaves the level himself is not asked anything.</summary>
    public async Task<LevelFailOutcome> RunAsync(string sender, LevelEndReason reason, CancellationToken token)
    {
        // Without the states of the game there is nowhere to ask.
        if (!reason.IsGameplayEnd() || reason.IsUserQuit() || !HasStates)
            return LevelFailOutcome.GameOver;
        IsBusy = true;
        try
        {
            await Warn(sender, reason, token);
            return await Offer(sender, reason, token) ? LevelFailOutcome.Revived : LevelFailOutcome.GameOver;
        }
        finally
        {
            IsBusy = false;
        }
    }

    static bool HasStates => CoreHub.Core.IsAlive() && CoreHub.States is { } states && states.Get<LevelFailedWarningState>() != null;

    static async Task Warn(string sender, LevelEndReason reason, CancellationToken token)
    {
        var done = new TaskCompletionSource();
        await using var _ = token.Register(() => done.TrySetCanceled(token));
        Ask<LevelFailedWarningState>(new LevelFailedWarningState.WarningData(sender, reason, () => done.TrySetResult()));
        await done.Task;
    }

    async Task<bool> Offer(string sender, LevelEndReason reason, CancellationToken token)
    {
        controller.RememberEnd(sender, reason);
        if (!gameFeatures.IsEnabled(GameFeature.GameSessionSecondChance)
            || (!controller.CanUse(out var status) && status == SecondChanceStatus.NotAvailable))
            return false;
        events.OnSecondChanceOffer.Invoke();
        var answer = new TaskCompletionSource<bool>();
        await using var _ = token.Register(() => answer.TrySetCanceled(token));
        Ask<SecondChanceState>(new SecondChanceState.OfferData(controller, isBought => answer.TrySetResult(isBought)));
        return await answer.Task;
    }

    static void Ask<T>(IRestorableStateData data) where T : BaseRestorableState
    {
        CoreHub.States.SetStateData<T>(data);
        CoreHub.States.Switch<T>(addToStack: true);
    }
}
