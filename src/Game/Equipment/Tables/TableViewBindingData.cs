using System.Reactive;
using System.Reactive.Concurrency;
using Engine;
using Game.Clients;

namespace Game.Equipment;

/// <summary>A table of the simulation as its view sees it. What the view reports back runs in the steps of the station.</summary>
/// <param name="IsFree">Guests could be seated here, now or when the table is wiped.</param>
/// <param name="SeatIcons">What stands in front of the guests.</param>
/// <param name="Wishes">What the guest of each seat wants.</param>
/// <param name="NeedsCleaning">Somebody had to wait because this table is dirty.</param>
/// <param name="Clicked">The player has tapped a seat, or the table itself: -1.</param>
/// <param name="CleaningQueued">The waiter was sent here with the cloth.</param>
/// <param name="OnSeatClicked">The player has tapped the order of a seat.</param>
/// <param name="OnBubblesMerged">The table shows the orders of its guests, or they show them again themselves.</param>
public sealed record TableViewBindingData(
    IObservable<TableSelectionMode> Mode, IObservable<CleanState> CleanState, IObservable<bool> IsFree, IObservable<bool> IsLocked,
    IObservable<(TableSlotState First, TableSlotState Second)> SeatStates, IObservable<(Sprite? First, Sprite? Second)> SeatIcons,
    IObservable<DirtKind> DirtKind, IReadOnlyList<IObservable<WishStep?>> Wishes, IObservable<IReadOnlyTimer?> StainTimer,
    IObservable<Unit> NeedsCleaning, IObservable<Unit> Cleaned, IObservable<int> Clicked, IObservable<Unit> CleaningQueued,
    IScheduler Scheduler, Action<int> OnSeatClicked, Action<bool> OnBubblesMerged, Action OnTableClicked);
