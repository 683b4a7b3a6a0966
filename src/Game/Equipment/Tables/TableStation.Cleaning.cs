using System.Reactive.Disposables;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Equipment;

// Guests leave dirt, dirt draws flies, and the waiter cleans when he has brought the cloth.
public sealed partial class TableStation
{
    /// <summary>How long after the waiter has left a dirty table the cloth still calls him back.</summary>
    const double SecondsToFetchCloth = 5;

    bool _areStainsHeld;

    static bool IsUntidy(TableData table) => table.CleanState.Value is CleanState.Dirty or CleanState.Stained;

    bool HasCleaner(IReadOnlyAgentHands? hands) => _cleaner != null && hands != null && hands.Contains(_cleaner);

    /// <summary>Notes which tables the waiter is going to wipe. Guests can have them already.</summary>
    void FollowCloth()
    {
        foreach (var table in _order)
            table.IsClothComing.Value = IsUntidy(table) && BringsCloth(table);
    }

    /// <summary>True when the waiter is at the table or has an errand there, and has the cloth by then.</summary>
    bool BringsCloth(TableData table)
    {
        var staff = Session.AgentManager;
        if (!HasCleaner(staff.WaiterHands))
            return _cart != null && staff.GoesTo(AgentType.Waiter, table.Placement, by: _cart) && !IsCartInVain(table);
        return table.AgentHandle is { IsDisposed: false } || staff.GoesTo(AgentType.Waiter, table.Placement);
    }

    /// <summary>
    /// True when the waiter can take no cloth on his way to the table, for his hands are full and no errand before that empties them.
    /// </summary>
    bool IsCartInVain(TableData table) => Session.AgentManager is { WaiterHands.IsFull: true } staff
        && (staff.IsWaiterCalledTo(_cart!) || staff.IsWaiterCalledTo(table.Placement));

    void MakeDirty(TableData table)
    {
        if (table.IsClosing)
            return;
        table.CleanState.Value = CleanState.Dirty;
        table.StopStainTimer();
        var timer = new ObservableCountdownTimer(_config!.StainDelay);
        timer.SetPaused(_areStainsHeld);
        timer.ObserveCompleted(Scheduler).Take(1).Subscribe(_ =>
        {
            if (table.StainTimer.Value == timer)
                SpawnFlies(table);
        });
        table.StainTimer.Value = timer;
    }

    void SpawnFlies(TableData table)
    {
        Session.Events.OnTableFliesSpawn.Invoke(new(table.Placement));
        table.CleanState.Value = CleanState.Stained;
    }

    void StartCleaning(TableData table, AgentActionHandle waiter)
    {
        if (!HasCleaner(waiter.Hands))
        {
            if (_cleaner == null)
            {
                table.ReleaseAgent();
                return;
            }
            Session.Events.OnItemsTaken.Invoke(new(_cleaner, waiter.Hands, table.Placement));
            Refuse(table, waiter, new ItemMissingSignal([_cleaner]),
                tryAgain: () => _leftInVain = (new(table, -1), Session.Clients.GuestTime + SecondsToFetchCloth));
            return;
        }
        // No flies while he is on the way; if he never arrives, they may come after all.
        SetPaused(table.StainTimer.Value, true);
        Disposable.Create(() => SetPaused(table.StainTimer.Value, _areStainsHeld)).AddTo(waiter);
        waiter.MoveTo(table.Placement.GetCleaningCoordinates(), _ => Clean(table, waiter));
    }

    void Clean(TableData table, AgentActionHandle waiter)
    {
        table.StopStainTimer();
        table.CleanState.Value = CleanState.Cleaning;
        waiter.SetInteraction(AgentInteraction.WashInteraction);
        waiter.Hands.Remove(_cleaner!);
        var timer = CreateWorkTimer(_cleaner!.CleanDuration);
        table.CleaningTimer = timer;
        // The table is also clean when the waiter is called away, for nobody sits down at one that is half clean.
        timer.ObserveCompleted(Scheduler, includeDisposal: true).Take(1).Subscribe(_ =>
        {
            if (table.CleaningTimer != timer)
                return;   // somebody else has finished it
            FinishCleaning(table);
            table.ReleaseAgent();
        });
        waiter.RunTimer(timer);
    }

    void FinishCleaning(TableData table)
    {
        table.StopStainTimer();
        table.StopCleaningTimer();
        table.CleanState.Value = CleanState.Clean;
        table.DirtKind.Value = DirtKind.None;
        table.Cleaned.OnNext(default);
        Session.Events.OnTableCleaned.Invoke(new(table.Placement));
    }

    void CleanAllTables()
    {
        foreach (var table in _order)
        {
            if (table.CleanState.Value == CleanState.Clean)
                continue;
            FinishCleaning(table);
            table.ReleaseAgent();
        }
    }

    /// <summary>Shows which tables the player could clean for guests who have to wait.</summary>
    void HintCleanableTables(int guests)
    {
        foreach (var table in _order)
            if (table is { IsOpen: true, IsEmpty: true, CleanState.Value: not CleanState.Clean } && table.Seats.Length >= guests)
                table.NeedsCleaningHint.OnNext(default);
    }

    /// <summary>Keeps flies off between the last guest and the end of the level.</summary>
    void SetStainTimersPaused(bool isPaused)
    {
        _areStainsHeld = isPaused;
        foreach (var table in _order)
            SetPaused(table.StainTimer.Value, isPaused);
    }

    static void SetPaused(ObservableCountdownTimer? timer, bool isPaused)
    {
        if (timer is { IsDisposed: false })
            timer.SetPaused(isPaused);
    }
}
