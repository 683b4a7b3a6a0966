using System.Threading;
using Engine;
using Game.Ui;
using SVCore;

namespace Game.Level;

/// <summary>
/// Leads from a lost level to its end: the room shows its dismay, the player is told why, and may buy a second chance.
/// </summary>
public sealed class LevelFailFlow(SecondChanceController controller, GameEvents events, GameFeatures gameFeatures)
{
    const double SecondsOfDismay = 2;   // machines sink into themselves, the bell faints, and the waiter hangs his head

    /// <summary>True while the player is being told or asked. Nobody else can end the level meanwhile.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>When the room heard that the level is lost, in unscaled seconds. Some levels end a while later.</summary>
    public double AnnouncedAt { get; set; }

    /// <summary>Asks the player whether the level goes on, unless he has left it himself.</summary>
    public async Task<LevelFailOutcome> RunAsync(string sender, LevelEndReason reason, CancellationToken token)
    {
        // Without the states of the game there is nowhere to ask.
        if (!reason.IsGameplayEnd() || reason.IsUserQuit() || !HasStates)
            return LevelFailOutcome.GameOver;
        IsBusy = true;
        using var unpaused = gameFeatures.Lock(this, GameFeature.LevelPause);   // also between two windows
        try
        {
            await ShowDismay(token);
            await Warn(sender, reason, token);
            return await Offer(sender, reason, token) ? LevelFailOutcome.Revived : LevelFailOutcome.GameOver;
        }
        finally
        {
            CoreHub.TimeTools.PauseModel(false);
            IsBusy = false;
        }
    }

    static bool HasStates => CoreHub.IsGameRunning && CoreHub.States.Get<LevelFailedWarningState>() != null;

    static bool IsRoomSeen => CoreHub.States is { Current: LevelState, IsBusy: false };

    /// <summary>Shows the room before a window covers it. The clock and the guests stand still, and nothing can be tapped.</summary>
    async Task ShowDismay(CancellationToken token)
    {
        if (!IsRoomSeen)
            return;   // a pause is just opening, and the player hears it there
        using (CoreHub.Input.Disable(this))
            while (Time.UnscaledNow < AnnouncedAt + SecondsOfDismay && IsRoomSeen)
            {
                CoreHub.TimeTools.PauseModel(true);   // in each frame: a lesson that ends with the level lets it go on
                await Wait.NextFrame(token);
            }
        await Wait.Until(static () => IsRoomSeen, token);   // after whatever was asked for in the same moment
    }

    static async Task Warn(string sender, LevelEndReason reason, CancellationToken token)
    {
        var done = new TaskCompletionSource();
        await using var _ = token.Register(() => done.TrySetCanceled(token));
        Ask<LevelFailedWarningState>(new LevelFailedWarningState.WarningData(sender, reason, () => done.TrySetResult()));
        await done.Task;
    }

    async Task<bool> Offer(string sender, LevelEndReason reason, CancellationToken token)
    {
        // When no guest is left to serve, only new guests help, whatever has ended the level.
        controller.RememberEnd(sender, controller.NeedsGuests ? LevelEndReason.RunOutClients : reason);
        if (!gameFeatures.IsEnabled(GameFeature.GameSessionSecondChance)
            || (!controller.CanUse(out var status) && status == SecondChanceStatus.NotAvailable))
            return false;
        events.OnSecondChanceOffer.Invoke();
        var answer = new TaskCompletionSource<bool>();
        await using var _ = token.Register(() => answer.TrySetCanceled(token));
        Ask<SecondChanceState>(new SecondChanceState.OfferData(controller, isBought => answer.TrySetResult(isBought)));
        return await answer.Task;
    }

    static void Ask<T>(IRestorableStateData data) where T : BaseRestorableState =>
        CoreHub.States.SwitchUnasked(() => CoreHub.States.Open<T>(data));
}
