using System.Linq;
using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Level;

namespace Game.Equipment;

/// <summary>
/// All tables of the restaurant. Guests get their seats here, wait, order, eat and leave together; the player sends the waiter
/// to serve and to clean.
/// </summary>
public sealed partial class TableStation : StationBase, ITableStation
{
    const float SecondsToSitDown = 0.1f;

    readonly Dictionary<string, TableData> _tables = [];   // in the order of the room
    readonly List<TableData> _order = [];
    readonly Dictionary<string, TableRef> _seats = [];     // by guest

    TableConfig? _config;
    CleanerItemConfig? _cleaner;
    IPlacement? _cart;   // where the waiter fetches the cloth
    DishServer? _dishes;

    bool ITableStation.IsActive => IsActive;

    protected override bool IsActive => _config != null && _order.Count > 0;

    protected override void OnInit()
    {
        _config = Session.Restaurant.EquipmentDB.Get<TableConfig>();
        _cleaner = Session.Restaurant.ItemsDB.Get<CleanerItemConfig>();
        _cart = Session.RestaurantView.Placements.OfType<ProductionMachineViewPlacement>()
            .FirstOrDefault(static machine => machine.ProductCode == ItemCode.Cleaner);
        _dishes = new(Session);
        WhenPlayBegins(() => Schedule(StartOrders));
        foreach (var placement in Session.RestaurantView.Placements.OfType<TableViewPlacement>())
            RegisterTable(placement);
        var events = Session.Events;
        Disposables.Add(events.OnTableRequest.AddListener(request => { OfferTables(request); }));
        Disposables.Add(events.OnNoFreeTables.AddListener(request => { HintCleanableTables(request.GroupSize); }));
        Disposables.Add(events.OnInstantCleanRequest.AddListener(CleanAllTables));
        Disposables.Add(events.OnPreLevelCompleted.AddListener(() => { SetStainTimersPaused(true); }));
        Disposables.Add(events.OnSecondChanceUsed.AddListener(() => { SetStainTimersPaused(false); }));
        Disposables.Add(events.OnLevelCompleted.AddListener(() => { SetStainTimersPaused(false); }));
    }

    void RegisterTable(TableViewPlacement placement)
    {
        var table = new TableData(placement, Session.Equipment.ObserveTableState(placement.Id));
        if (!_tables.TryAdd(table.Id, table))
        {
            var first = _tables[table.Id].Placement;
            throw new InvalidOperationException($"{placement.SceneObject.Path} has the id of {first.SceneObject.Path}.");
        }
        _order.Add(table);
        Disposables.Add(table);
        Disposables.Add(placement.BindData(Describe(table)));
        Disposables.Add(Disposable.Create(placement.ResetViewState));
    }

    TableViewBindingData Describe(TableData table) => new(
        Mode: _choice.Select(choice => choice.Offers(table) ? TableSelectionMode.Selection : TableSelectionMode.Normal),
        CleanState: table.CleanState,
        IsFree: table.IsFreeSoon,
        IsLocked: table.IsLocked,
        SeatStates: table.ObserveSeatState(0).CombineLatest(table.ObserveSeatState(1)),
        SeatIcons: table.ObserveSeatIcon(0).CombineLatest(table.ObserveSeatIcon(1)),
        DirtKind: table.DirtKind,
        Wishes: [.. table.Seats.Select((_, seat) => table.ObserveSeatWish(seat))],
        StainTimer: table.StainTimer,
        NeedsCleaning: table.NeedsCleaningHint,
        Cleaned: table.Cleaned,
        Clicked: table.Click,
        CleaningQueued: table.CleaningQueued,
        Scheduler: Scheduler,
        OnSeatClicked: seat => TapSeat(table.Seats[seat].Value?.ClientId),
        OnBubblesMerged: isMerged => SetBubblesMerged(table, isMerged),
        OnTableClicked: () => TapTable(table));

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case GoToTableWishStep go:
                SendToTable(request, go);
                return true;
            case TableOutWish:
                LeaveTable(request);
                return true;
            case TableIdleWishStep idle:
                Idle(request, idle);
                return true;
            case AutoTableWishStep auto:
                FindTable(request, auto);
                return true;
            case ReadyWishStep:
                WaitForLevel(request);
                return true;
            case OrderWishStep:
                return TryTakeOrder(request);
            default:
                return false;
        }
    }

    /// <summary>Keeps a seat for each guest of a group, the first seat for the first guest.</summary>
    void AssignGroup(IReadOnlyList<string> clientIds, TableData table)
    {
        for (var seat = 0; seat < clientIds.Count; seat++)
        {
            var id = clientIds[seat];
            if (_seats.TryGetValue(id, out var before))
            {
                Log.Warning($"Reassigning table for client {id} from {before.Table.Id} to {table.Id}. "
                    + "This might happen in tutorials when forcing specific table to the client. "
                    + "If this happens outside of tutorial, something's not right.");
                FreeSeat(id);
            }
            _seats[id] = new(table, seat);
            var client = new TableClientData(id);
            client.SlotState.Value = TableSlotState.WaitingForClient;
            table.Seats[seat].Value = client;
        }
    }

    public void CancelAssignment(string clientId, IReadOnlyList<string>? groupIds)
    {
        foreach (var id in groupIds ?? [clientId])
            if (ClientOf(id) is { ViewToken: null })
                FreeSeat(id);
    }

    protected override void OnModelStep(double seconds)
    {
        FollowCloth();
        CallWaiterBack();
        FollowChoice();
        FreeSeatsOfMissingGuests();
    }

    /// <summary>A guest may have lost his patience elsewhere, while his friends got a table for him too.</summary>
    void FreeSeatsOfMissingGuests()
    {
        foreach (var table in _order)
            foreach (var seat in table.Seats)
                if (seat.Value is { ViewToken: null } client && !IsComing(client.ClientId))
                {
                    FreeSeat(client.ClientId);
                    GetUpTogether(table);
                }
    }

    bool IsComing(string clientId)
    {
        if (!Session.TryGetClient(clientId, out var client))
            return Session.Clients.IsExpected(clientId);
        for (var i = client.CurrentWishIndex; i < client.Wishes.Count; i++)
            if (client.Wishes[i] is GoToTableWishStep)
                return true;
        return false;
    }

    void FreeSeat(string clientId)
    {
        if (!_seats.Remove(clientId, out var place))
            return;
        var seat = place.Table.Seats[place.Seat];
        var client = seat.Value;
        seat.Value = null;
        client?.Dispose();
    }

    TableClientData? ClientOf(string clientId) =>
        _seats.TryGetValue(clientId, out var place) ? place.Table.Seats[place.Seat].Value : null;

    TableClientData SeatedClientOf(string clientId) => ClientOf(clientId)
        ?? throw new InvalidOperationException($"Unable to process wish! Client {clientId} is not assigned to table!");

    /// <summary>Gives a table to guests who are here before the level begins, without the player.</summary>
    void FindTable(in WishRequest request, AutoTableWishStep wish)
    {
        var ids = request.Group is { Count: > 0 } group ? group.MemberIds : [request.ClientId];
        var table = ids.Where(_seats.ContainsKey).Select(id => _seats[id].Table).FirstOrDefault();
        if (table == null)
        {
            table = ChooseTable(wish, ids.Count);
            if (table != null)
                AssignGroup(ids, table);
        }
        request.WishTokenFactory(this).CompleteAndRelease(table == null
            ? new(WishStep.Outcome.Failed)
            : new(WishStep.Outcome.Success, new TableAssignmentPayload(table.Id)));
    }

    TableData? ChooseTable(AutoTableWishStep wish, int seats)
    {
        if (wish.AutoTableId is { } wanted && _tables.TryGetValue(wanted, out var table) && table.CanSeat(seats))
            return table;
        return PickFreeTable(wish.TraitRuntimeId, seats);
    }

    /// <summary>Finds a free table, with the same seed the same one. Tables that can be locked are left to the player.</summary>
    TableData? PickFreeTable(int seed, int seats)
    {
        var start = new System.Random(seed).Next(_order.Count);
        for (var i = 0; i < _order.Count; i++)
        {
            var table = _order[(start + i) % _order.Count];
            if (!table.Placement.CanBeLocked && table.CanSeat(seats))
                return table;
        }
        return null;
    }

    void SendToTable(in WishRequest request, GoToTableWishStep wish)
    {
        if (!_seats.TryGetValue(request.ClientId, out var place) || ClientOf(request.ClientId) is not { } client)
            throw new InvalidOperationException($"Unable to bind wish {nameof(GoToTableWishStep)}! Table not found!");
        var body = request.ViewTokenFactory(this);
        client.WishToken = request.WishTokenFactory(this);
        client.ViewToken = body;
        client.Wishes = request.Wishes;
        // However he goes, and also when he never arrives, his seat is free then.
        Disposable.Create(() => VacateSeat(client, place, body)).AddTo(body);
        var target = place.Table.Placement.GetClientTargetCoordinatesAtSlot(place.Seat);
        if (!wish.PlaceImmediately)
        {
            body.MoveTo(target, _ => SitDown(client, place));
            return;
        }
        body.OverridePosition(target.Position);
        body.SetLookDirection(target.Side);
        SitDown(client, place);
    }

    void SitDown(TableClientData client, TableRef place)
    {
        var body = client.ViewToken!;
        client.Complete();
        body.Clicked += TapSeat;
        client.SlotState.Value = TableSlotState.Seated;
        body.SetStateFlag(ClientStateFlags.SittingAtTable, true);
        place.Table.Placement.View.Subscribe(view =>
        {
            if (view == null || !client.IsSeated)
                return;
            var chair = place.Table.Placement.GetClientChairCoordinatesAtSlot(place.Seat);
            body.SetLookDirection(chair.Side);
            body.SlideTo(chair.Position, SecondsToSitDown);
        }).AddTo(body);
    }

    void VacateSeat(TableClientData client, TableRef place, ClientHandle body)
    {
        var seat = place.Table.Seats[place.Seat];
        if (seat.Value != client)
            return;   // the guest has got another seat
        var wasSeated = client.SlotState.Value != TableSlotState.WaitingForClient;
        _seats.Remove(client.ClientId);
        seat.Value = null;
        client.ViewToken = null;
        if (wasSeated && place.Table.Placement.IsAlive())
        {
            body.OverridePosition(place.Table.Placement.GetClientTargetCoordinatesAtSlot(place.Seat).Position);
            body.SetInteraction(null);
        }
        client.Dispose();
        if (wasSeated && place.Table.IsEmpty)
            MakeDirty(place.Table);
        else
            GetUpTogether(place.Table);   // somebody may have waited only for him
    }

    /// <summary>Lets a guest who is here before the level begins order when it does.</summary>
    void WaitForLevel(in WishRequest request)
    {
        var client = SeatedClientOf(request.ClientId);
        client.WishToken = request.WishTokenFactory(this);
        if (Session.State == SessionState.Play)
            client.Complete();
    }

    void StartOrders()
    {
        foreach (var table in _order)
            foreach (var seat in table.Seats)
                if (seat.Value is { CurrentWish: ReadyWishStep } client)
                    client.Complete();
    }

    /// <summary>The guest looks around, or enjoys the snack that he was handed at the desk.</summary>
    void Idle(in WishRequest request, TableIdleWishStep wish)
    {
        var client = SeatedClientOf(request.ClientId);
        client.WishToken = request.WishTokenFactory(this);
        var body = client.ViewToken!;
        body.SetStateFlag(ClientStateFlags.HasOrder, false);
        var snack = FindSnack(request.Wishes);
        if (snack != null)
            body.SetInteraction(new(EatingMode.Hold, snack));
        if (wish.IdleTime <= 0)
        {
            End();
            return;
        }
        var timer = new ObservableCountdownTimer(wish.IdleTime, client.Cancellation);
        wish.ActiveTimer = timer;
        if (snack != null)
            timer.ObserveElapsed(Scheduler, wish.IdleTime / 2).Subscribe(_ => Taste());
        timer.ObserveCompleted(Scheduler).Take(1).Subscribe(_ =>
        {
            timer.Dispose();
            End();
        });

        void Taste()
        {
            if (!body.IsDisposed)
                body.SetInteraction(new((snack as IOrderableItem)?.ClientInteraction ?? EatingMode.EatWithHands, snack));
        }

        void End()
        {
            if (snack == null)
            {
                client.Complete();
                return;
            }
            if (!body.IsDisposed)
                body.SetInteraction(null);
            client.Complete(new WishItemPayload(snack));
        }
    }

    /// <summary>Finds the first snack that a guest was handed and has not eaten yet.</summary>
    static BaseItemConfig? FindSnack(IReadOnlyList<WishStep> wishes)
    {
        var held = new List<BaseItemConfig>();
        foreach (var wish in wishes)
        {
            if (wish.Result?.GetPayload<HeldItemPayload>() is { } given)
                held.Add(given.Item);
            if (wish.Result?.GetPayload<WishItemPayload>() is { } eaten)
                held.Remove(eaten.Item);
        }
        return held.Count > 0 ? held[0] : null;
    }

    public int CountSeated(string tableId) =>
        _tables.TryGetValue(tableId, out var table) ? table.Seats.Count(static seat => seat.Value is { IsSeated: true }) : 0;

    public void GetTablesByCleanState(List<TableViewPlacement> tables, params ReadOnlySpan<CleanState> states)
    {
        tables.Clear();
        foreach (var table in _order)
            if (states.Contains(table.CleanState.Value))
                tables.Add(table.Placement);
    }

    public void GetTablesWithCapacity(List<TableViewPlacement> tables, int seats) => Select(tables, table => table.Seats.Length >= seats);

    public void GetTablesByOccupancy(List<TableViewPlacement> tables, bool isOccupied)
    {
        Select(tables, table => Array.Exists(table.Seats, seat => IsTaken(seat.Value) == isOccupied));

        static bool IsTaken(TableClientData? client) => client is { SlotState.Value: not TableSlotState.Empty };
    }

    void Select(List<TableViewPlacement> tables, Func<TableData, bool> fits)
    {
        tables.Clear();
        foreach (var table in _order)
            if (fits(table))
                tables.Add(table.Placement);
    }

    public bool TryGetClientTable(string clientId, out TableViewPlacement? table, out TableSlotState state)
    {
        table = null;
        state = TableSlotState.Empty;
        if (ClientOf(clientId) is not { } client)
            return false;
        table = _seats[clientId].Table.Placement;
        state = client.SlotState.Value;
        return true;
    }

    public override void Stop()
    {
        _choice.Value = TableChoice.None;
        foreach (var table in _order)
            table.Reset();
        _seats.Clear();
        _leftInVain = null;
    }
}
