using System.Linq;
using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Models;
using Game.World;

namespace Game.Equipment;

/// <summary>A table of the simulation: who sits there, how clean it is, and who works at it.</summary>
sealed class TableData : IDisposable
{
    readonly CompositeDisposable _disposables = [];
    readonly ReactiveValue<bool> _isFree = new(), _isFreeSoon = new(), _isLocked = new();

    /// <param name="state">What the player's save says about the table.</param>
    public TableData(TableViewPlacement placement, IObservable<TableState> state)
    {
        Id = placement.Id;
        Placement = placement;
        Seats = [.. Enumerable.Range(0, placement.GetClientSlotsCount).Select(static _ => new ReactiveValue<TableClientData?>())];
        _disposables.Add(state.Subscribe(saved => _isLocked.Value = placement.CanBeLocked && saved.IsLocked));
        IObservable<Unit>[] changes =
            [.. Seats.Select(Change), Change(CleanState), Change(IsClothComing), Change(_isLocked), Change(placement.View)];
        foreach (var change in changes)
            _disposables.Add(change.Subscribe(_ => RefreshFree()));

        static IObservable<Unit> Change<T>(IObservable<T> value) => value.Select(static _ => Unit.Default);
    }

    public string Id { get; }

    public TableViewPlacement Placement { get; }

    public ReactiveValue<TableClientData?>[] Seats { get; }

    public ReactiveValue<CleanState> CleanState { get; } = new();

    public ReactiveValue<DirtKind> DirtKind { get; } = new();

    /// <summary>True while the waiter is going to wipe the table, maybe after other errands.</summary>
    public ReactiveValue<bool> IsClothComing { get; } = new();

    /// <summary>Counts down until flies come.</summary>
    public ReactiveValue<ObservableCountdownTimer?> StainTimer { get; } = new();

    public ObservableCountdownTimer? CleaningTimer { get; set; }

    /// <summary>The waiter who works at the table.</summary>
    public AgentActionHandle? AgentHandle { get; set; }

    public Emitter<Unit> NeedsCleaningHint { get; } = new();

    public Emitter<Unit> Cleaned { get; } = new();

    public Emitter<Unit> CleaningQueued { get; } = new();

    /// <summary>Tells the seat that the player has tapped, or -1 for the table itself.</summary>
    public Emitter<int> Click { get; } = new();

    /// <summary>True when the level is over, and guests leave no dirt any more.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>True while the player has the table, and it is not locked.</summary>
    public bool IsOpen => !_isLocked.Value && Placement.IsViewInstantiated;

    public bool IsEmpty => Array.TrueForAll(Seats, static seat => seat.Value == null);

    public IReadOnlyReactiveValue<bool> IsFree => _isFree;

    /// <summary>True when the table is free, or will be because the waiter wipes it or is going to.</summary>
    public IReadOnlyReactiveValue<bool> IsFreeSoon => _isFreeSoon;

    public IReadOnlyReactiveValue<bool> IsLocked => _isLocked;

    /// <summary>Whether so many guests could sit down together.</summary>
    public bool CanSeat(int count) => _isFree.Value && Seats.Length >= count;

    public bool CanSeatSoon(int count) => _isFreeSoon.Value && Seats.Length >= count;

    void RefreshFree()
    {
        var canBeTaken = IsOpen && IsEmpty;
        _isFree.Value = canBeTaken && CleanState.Value == Equipment.CleanState.Clean;
        var isWiped = CleanState.Value == Equipment.CleanState.Cleaning || IsClothComing.Value;
        _isFreeSoon.Value = _isFree.Value || (canBeTaken && isWiped);
    }

    public IObservable<TableSlotState> ObserveSeatState(int seat) => Observe(seat, static client => client.SlotState, TableSlotState.Empty);

    public IObservable<Sprite?> ObserveSeatIcon(int seat) => Observe(seat, static client => client.Icon, null);

    public IObservable<WishStep?> ObserveSeatWish(int seat) => Observe(seat, static client => client.ObserveWish(), null);

    /// <param name="otherwise">The value for a seat that nobody has, or that the table lacks.</param>
    IObservable<T> Observe<T>(int seat, Func<TableClientData, IObservable<T>> select, T otherwise)
    {
        if (seat >= Seats.Length)
            return Observable.Return(otherwise);
        return Seats[seat].Select(client => client == null ? Observable.Return(otherwise) : select(client)).Switch();
    }

    public void StopStainTimer()
    {
        StainTimer.Value?.Dispose();
        StainTimer.Value = null;
    }

    public void StopCleaningTimer()
    {
        var timer = CleaningTimer;
        CleaningTimer = null;
        timer?.Dispose();
    }

    public void ReleaseAgent()
    {
        var agent = AgentHandle;
        AgentHandle = null;
        agent?.Dispose();
    }

    /// <summary>Sends everybody away and leaves the table as new.</summary>
    public void Reset()
    {
        IsClosing = true;
        StopCleaningTimer();
        StopStainTimer();
        CleanState.Value = Equipment.CleanState.Clean;
        DirtKind.Value = Equipment.DirtKind.None;
        ReleaseAgent();
        foreach (var seat in Seats)
        {
            seat.Value?.Dispose();
            seat.Value = null;
        }
        IsClosing = false;
    }

    public void Dispose()
    {
        if (_disposables.IsDisposed)
            return;
        Reset();
        _disposables.Dispose();
    }
}
