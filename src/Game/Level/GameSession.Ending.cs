using System.Linq;
using Engine;
using Game.Clients;
using Game.Models;
using SVCore;
using Varnholt.Tools;

namespace Game.Level;

// How a level comes to its end.
public sealed partial class GameSession
{
    const float SecondsToEnd = 2;   // from the moment when nothing is left to do until the level ends

    float _secondsToEnd;   // 0 while there is still something to do
    bool _isOutcomeAnnounced;

    /// <summary>True while the player can still do something for a guest. Only then can time run out.</summary>
    bool HasGuestsToServe => _spawner is { } spawner && spawner.HasClientsToServe();

    /// <summary>True while the level can still be lost by the clock. Once its end is announced, there is nothing to hurry for.</summary>
    public bool CanRunOutOfTime => !IsFinished && !_isOutcomeAnnounced && HasGuestsToServe;

    bool IsNobodyLeft => !OperationController.HasOpenTransactions && !Targets.HasPendingRewards() && _spawner?.HasClients() != true;

    /// <summary>
    /// True when the last guest has gone and the player has heard of his victory, whose result follows. Not even leaving takes it back.
    /// </summary>
    public bool IsWon => _secondsToEnd > 0 && IsNobodyLeft && Targets.IsGoalReached();

    /// <summary>True when the player can still come nearer to his goal: a guest is to come, or one who is here can be served.</summary>
    public bool CanServeAnybody()
    {
        if (ClientsLeftToSpawn > 0)
            return true;
        var guests = new List<Client>();
        Clients.CopyClientsTo(guests);
        return guests.Exists(CanServe);
    }

    /// <summary>True unless the guest is leaving or only pays, which brings the player no nearer to his goal.</summary>
    static bool CanServe(Client guest) =>
        guest.IsBlockingLevelFinish.Value && guest.CurrentWish?.Result is not { ServiceInfo.TimedOut: true } && guest.Orders.Any();

    /// <summary>
    /// Ends the level a moment after all guests are on their way out and nothing flies any more. Behind the menu there is nothing to end.
    /// </summary>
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

    /// <summary>Lets the level go on after its end was announced. The next end is announced again.</summary>
    public void ResetOutcome() => _isOutcomeAnnounced = false;

    bool IsSuccessfulEnd(LevelEndReason reason) => reason switch
    {
        LevelEndReason.TutorialForceComplete or LevelEndReason.DebugAction => true,
        LevelEndReason.RunOutClients => Targets.IsGoalReached(),
        LevelEndReason.UserExit => IsWon,
        _ => false,
    };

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
        // When the player leaves the level, this goes on at once: the result must be known before the session is taken down.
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
            _setup.Player?.ConsumeLife();
        Stop();
    }
}
