using Engine;
using Game.Clients;
using Game.Models;
using SVCore;
using Varnholt.Tools;

namespace Game.Level;

// How a level comes to its end.
public sealed partial class GameSession
{
    /// <summary>From the moment when nothing is left to do until the level ends.</summary>
    const float SecondsToEnd = 2;

    float _secondsToEnd;
    bool _isOutcomeAnnounced;

    /// <summary>Somebody is still to come, or not yet on his way out. Nobody else is in danger when the time runs out.</summary>
    public bool HasGuests => _spawner is { } spawner && spawner.HasClients();

    /// <summary>The clock can still take the level away. Once it is lost, there is nothing to hurry for.</summary>
    public bool CanRunOutOfTime => !IsFinished && !_isOutcomeAnnounced && HasGuests;

    bool IsNobodyLeft => !OperationController.HasOpenTransactions && !Targets.HasPendingRewards() && !HasGuests;

    /// <summary>The last guest has gone, and the player has heard of his victory. Its result follows; not even leaving takes it back.</summary>
    public bool IsWon => _secondsToEnd > 0 && IsNobodyLeft && Targets.IsGoalReached();

    /// <summary>False when nobody is still to come, and whoever is here only complains or goes. Who only pays brings no goal that is still far.</summary>
    public bool CanServeAnybody()
    {
        var guests = new List<Client>();
        Clients.CopyClientsTo(guests);
        var isGoalReached = Targets.Target?.IsSuccess() == true;
        return ClientsLeftToSpawn > 0 || guests.Exists(guest => guest.IsBlockingLevelFinish.Value
            && guest.CurrentWish?.Result is not { ServiceInfo.TimedOut: true } && (isGoalReached || guest.HasOrders));
    }

    /// <summary>When all guests are on their way out and nothing flies any more, the level is over a moment later. Behind the menu there is nothing to lose.</summary>
    void EndWithoutClients(float seconds)
    {
        if (State == SessionState.Hold || !IsNobodyLeft)
            return;
        if (_secondsToEnd == 0)
        {
            AnnounceOutcome(IsSuccessfulEnd(LevelEndReason.RunOutClients));
            _secondsToEnd = SecondsToEnd;
            return;
        }
        _secondsToEnd -= seconds;
        if (_secondsToEnd > 0)
            return;
        _secondsToEnd = 0;
        FinishLevel("ClientManager", LevelEndReason.RunOutClients);
    }

    void AnnounceOutcome(bool isSuccess)
    {
        if (_isOutcomeAnnounced)
            return;
        _failFlow.AnnouncedAt = Time.UnscaledNow;
        Events.OnPreLevelCompleted.Invoke(new(isSuccess));
        _isOutcomeAnnounced = true;
    }

    /// <summary>The next end of the level is announced again.</summary>
    public void ResetOutcome() => _isOutcomeAnnounced = false;

    bool IsSuccessfulEnd(LevelEndReason reason) =>
        reason is LevelEndReason.TutorialForceComplete or LevelEndReason.DebugAction
        || (reason == LevelEndReason.RunOutClients && Targets.IsGoalReached()) || (reason == LevelEndReason.UserExit && IsWon);

    /// <summary>Asks for the end of the level. A lost one can go on when the player buys a second chance.</summary>
    public void FinishLevel(string sender, LevelEndReason reason)
    {
        if (_isDisposed || IsFinished || _failFlow.IsBusy)
            return;
        var isSuccess = IsSuccessfulEnd(reason);
        AnnounceOutcome(isSuccess);
        if (isSuccess)
            Complete(true, sender, reason);
        else
            Fail(sender, reason).Forget();
    }

    async Task Fail(string sender, LevelEndReason reason)
    {
        // Who leaves the level is answered at once: the result must be known before the session is taken down.
        if (await _failFlow.RunAsync(sender, reason, _cancellation.Token) == LevelFailOutcome.GameOver && !_isDisposed)
            Complete(false, sender, reason);
    }

    void Complete(bool isSuccess, string sender, LevelEndReason reason)
    {
        IsFinished = true;
        Events.OnLevelCompleted.Invoke(new()
        {
            Level = LevelConfig!.Number,
            Sender = sender,
            Earnings = OperationController,
            Rewards = CompletionRewards,
            Difficulty = LevelConfig.Difficulty,
            Reason = reason,
            Target = Targets.Target,
            Constraints = Targets.Constraints,
            Stats = Targets.DetailedStats.Value,
            SpentValue = _spending.SpentValue,
            BoostsUsed = _spending.InLevelBoostsUsed,
            InLevelBoostsUsed = _spending.InLevelBoostsUsed,
            SecondChancesUsed = _secondChance.UsesCount,
            IsCompleted = isSuccess,
        });
        CoreHub.Log(AlertLevel.Notify, nameof(GameSessionContext), $"LEVEL COMPLETE: {sender} {reason}");
        if (!isSuccess && LevelConfig!.Number >= PlayerModel.LivesFromLevel)
            _player?.ConsumeLife();
        Stop();
    }
}
