using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.World;

namespace Game.Equipment;

// Orders, the waiter who brings them, and how guests leave.
public sealed partial class TableStation
{
    const float SecondsToGetUp = 0.2f;
    const double SecondsToLeave = 0.3;

    /// <summary>How long after the waiter has left a table an order still calls him back.</summary>
    const double SecondsToCallBack = 1.5;

    /// <summary>
    /// How long after the waiter has come before the guests their order still calls him back. They have to walk there and to read the card.
    /// </summary>
    const double SecondsToExpect = 15;

    /// <summary>
    /// The table at which the waiter could do nothing, and until when he goes back there once he can, in
    /// <see cref="IClientRegistry.GuestTime"/>.
    /// </summary>
    (TableRef Place, double Until)? _leftInVain;

    bool TryTakeOrder(in WishRequest request)
    {
        if (ClientOf(request.ClientId) is not { ViewToken: { } body } client)
            return false;
        client.WishToken = request.WishTokenFactory(this);
        client.WishToken.StartPatience(GetPatience(request.CurrentWish, body, _config!.BonusPatience), () => client.WishToken = null);
        body.SetStateFlag(ClientStateFlags.HasOrder, true);
        var table = _seats[request.ClientId].Table;
        var order = request.CurrentWish;
        Schedule(() => ServeAtOnce(table, order));
        return true;
    }

    /// <summary>Lets a waiter who stands at the table with nothing to do serve whoever orders now, or say what is missing.</summary>
    void ServeAtOnce(TableData table, WishStep order)
    {
        if (table.AgentHandle is not { IsDisposed: false } waiter)
            return;
        if (Session.AgentManager.IsWaiterCalledTo(table.Placement))
        {
            table.ReleaseAgent();   // his next errand is the same
            return;
        }
        var (_, wasDelivered, unfinished) = Deliver(table, 0, waiter.Hands);
        if (wasDelivered)
            table.ReleaseAgent();
        else if (unfinished == order)
            waiter.SendSignal(AskFor(unfinished, table, waiter));
    }

    /// <summary>Lets the machines show what the waiter lacks for an order, and gives the words for it.</summary>
    ItemMissingSignal AskFor(OrderWishStep order, TableData table, AgentActionHandle waiter)
    {
        IReadOnlyList<BaseItemConfig> missing = [.. order.RemainingItems];
        Session.Events.OnItemsTaken.Invoke(new(missing, waiter.Hands, table.Placement));
        return new(missing);
    }

    /// <summary>
    /// Sends the waiter back to the table that he has left in vain, unless he has something else to do by then. What he fetches during a
    /// lesson is for the lesson, which could not go on without it.
    /// </summary>
    void CallWaiterBack()
    {
        if (_leftInVain is not var (place, until) || InputLockFilter.IsPlayerLed)
            return;
        var isForgotten = Session.Clients.GuestTime > until;
        if (!isForgotten && !IsWaiterNeeded(place.Table))
            return;
        _leftInVain = null;
        if (!isForgotten && !Session.AgentManager.HasWork(AgentType.Waiter) && BringsSomething(place.Table))
            SendWaiter(place);
    }

    /// <summary>True when somebody has ordered at the table, or the waiter has the cloth for it.</summary>
    bool IsWaiterNeeded(TableData table) => IsUntidy(table)
        ? HasCleaner(Session.AgentManager.WaiterHands)
        : Array.Exists(table.Seats, static seat => seat.Value is { IsSeated: true, CurrentWish: OrderWishStep });

    /// <summary>True when the way is worth it: an order for which the waiter has nothing would only keep him from fetching it.</summary>
    bool BringsSomething(TableData table) => IsUntidy(table) || Array.Exists(table.Seats, seat =>
        seat.Value is { IsSeated: true, CurrentWish: OrderWishStep order } && _dishes!.HasAny(order, Session.AgentManager.WaiterHands!));

    void TapTable(TableData table)
    {
        table.Click.OnNext(-1);
        foreach (var seat in table.Seats)
            seat.Value?.ViewToken?.AnimateClick();
        if (IsUntidy(table) && HasCleaner(Session.AgentManager.WaiterHands))
            table.CleaningQueued.OnNext(default);
        Session.UserActions.Enqueue(UserAction.Create(table.Id));
    }

    /// <summary>Answers a tap on a guest, or on his order where the table shows it.</summary>
    void TapSeat(string? clientId)
    {
        if (clientId == null || ClientOf(clientId) is not { IsSeated: true })
            return;
        var place = _seats[clientId];
        place.Table.Click.OnNext(place.Seat);
        Session.UserActions.Enqueue(UserAction.Create(place.ToString()));
    }

    public override void HearTap(string clientId) => TapSeat(clientId);

    void SendWaiter(TableRef place) => Send(new(AgentType.Waiter, this, place.Table.Placement, onArrived: waiter => Attend(waiter, place)));

    /// <summary>Lets the waiter clean the table or serve the guests, now that he has come.</summary>
    void Attend(AgentActionHandle waiter, TableRef place)
    {
        if (Session.State != SessionState.Play)
        {
            waiter.Dispose();
            return;
        }
        place.Table.AgentHandle = waiter;
        if (IsUntidy(place.Table))
            StartCleaning(place.Table, waiter);
        else
            ServeTable(place.Table, Math.Max(place.Seat, 0), waiter);
    }

    /// <summary>Lets the waiter serve the guests at the table, or say why he cannot.</summary>
    void ServeTable(TableData table, int firstSeat, AgentActionHandle waiter)
    {
        var (wasOrderMet, wasDelivered, unfinished) = Deliver(table, firstSeat, waiter.Hands);
        if (unfinished != null && !wasDelivered)
            Refuse(table, waiter, AskFor(unfinished, table, waiter), DeliverAgain);
        else if (!wasOrderMet && Array.Exists(table.Seats, static seat => seat.Value is { IsSeated: true }))
            Refuse(table, waiter, EmptyOrderSignal.Instance, LeaveInVain);
        else
        {
            if (Array.Exists(table.Seats, static seat => seat.Value is { IsSeated: false }))   // they are on their way here
                _leftInVain = (new(table, firstSeat), Session.Clients.GuestTime + SecondsToExpect);
            table.ReleaseAgent();
        }

        void DeliverAgain() => Deliver(table, firstSeat, waiter.Hands);

        void LeaveInVain()
        {
            if (!Deliver(table, firstSeat, waiter.Hands).WasOrderMet)
                _leftInVain = (new(table, firstSeat), Session.Clients.GuestTime + SecondsToCallBack);
        }
    }

    /// <summary>Gives everybody at the table what the waiter has for him, the guest first who was tapped.</summary>
    /// <returns>
    /// Whether anybody had ordered, whether anybody has got something, and the first order from which something is still missing.
    /// </returns>
    (bool WasOrderMet, bool WasDelivered, OrderWishStep? Unfinished) Deliver(TableData table, int firstSeat, IAgentHands hands)
    {
        var wasOrderMet = false;
        var wasDelivered = false;
        OrderWishStep? unfinished = null;
        for (var i = 0; i < table.Seats.Length; i++)
        {
            if (table.Seats[(firstSeat + i) % table.Seats.Length].Value is not { IsSeated: true, CurrentWish: OrderWishStep order } client)
                continue;
            wasOrderMet = true;
            wasDelivered |= TryServe(table, client, order, hands);
            if (!order.IsComplete)
                unfinished ??= order;
        }
        return (wasOrderMet, wasDelivered, unfinished);
    }

    /// <summary>The waiter says why he can do nothing here, and goes on a moment later.</summary>
    /// <param name="tryAgain">What he does before he goes, unless his next errand leads here, too.</param>
    void Refuse(TableData table, AgentActionHandle waiter, IAgentSignal reason, Action? tryAgain = null)
    {
        waiter.SendSignal(reason);
        waiter.WaitOneSecond().Subscribe(done =>
        {
            if (table.AgentHandle == done)
            {
                if (IsUntidy(table) && HasCleaner(done.Hands))
                {
                    StartCleaning(table, done);   // the guests have left meanwhile
                    return;
                }
                if (!Session.AgentManager.IsWaiterCalledTo(table.Placement))
                    tryAgain?.Invoke();
                table.AgentHandle = null;
            }
            done.Dispose();
        });
    }

    /// <summary>Gives a guest what the waiter has for him, and takes the money. False when there was nothing for him.</summary>
    bool TryServe(TableData table, TableClientData client, OrderWishStep order, IAgentHands hands)
    {
        var body = client.ViewToken!;
        var price = _dishes!.Serve(body, client.WishToken!, hands, item => LeaveTraces(table, client, item));
        if (price > 0)
            Earn(price.Value, GenericOperationSource.WishOrderCompleted, body);
        if (order.IsComplete)
        {
            body.SetStateFlag(ClientStateFlags.HasOrder, false);
            body.RaiseEvent(ClientEvent.OrderReceived);
            client.Complete();
        }
        return price != null;
    }

    /// <summary>Shows a plate for food that needs a knife or sticks, and remembers what dirt the item leaves.</summary>
    static void LeaveTraces(TableData table, TableClientData client, BaseItemConfig item)
    {
        if (item is IOrderableItem { ClientInteraction: var eating } && eating.UsesCutlery())
            ShowOnTable(client, item).Forget();
        if (item.Code.IsDrink())
            table.DirtKind.Value |= DirtKind.Drink;
        else if (item.Code.IsFood())
            table.DirtKind.Value |= DirtKind.Food;
    }

    static async Task ShowOnTable(TableClientData client, BaseItemConfig item) =>
        client.Icon.Value = await item.LoadView(ItemViewKind.StandingInUse);

    /// <summary>Guests who came together get up together, when the last one has finished.</summary>
    void LeaveTable(in WishRequest request)
    {
        if (!_seats.TryGetValue(request.ClientId, out var place) || ClientOf(request.ClientId) is not { } client)
            throw new InvalidOperationException($"Unable to process wish TableLeaveWish! Client {request.ClientId} is not at the table!");
        client.WishToken = request.WishTokenFactory(this);
        GetUpTogether(place.Table);
    }

    static void GetUpTogether(TableData table)
    {
        if (!Array.TrueForAll(table.Seats, static seat => seat.Value is null or { CurrentWish: TableOutWish }))
            return;
        for (var i = 0; i < table.Seats.Length; i++)
            if (table.Seats[i].Value is { IsSeated: true } guest)
                StandUp(guest, new(table, i));
    }

    static void StandUp(TableClientData client, TableRef place)
    {
        var body = client.ViewToken!;
        client.SlotState.Value = TableSlotState.Empty;
        body.SetStateFlag(ClientStateFlags.SittingAtTable | ClientStateFlags.HasOrder | ClientStateFlags.HasFood, false);
        var target = place.Table.Placement.GetClientTargetCoordinatesAtSlot(place.Seat);
        body.SetLookDirection(target.Side);
        body.SlideTo(target.Position, SecondsToGetUp);
        body.Wait(SecondsToLeave).Subscribe(_ =>
        {
            client.Complete();
            body.Dispose();
        });
    }

    static void SetBubblesMerged(TableData table, bool isMerged)
    {
        foreach (var seat in table.Seats)
            if (seat.Value is { IsSeated: true, ViewToken: { } body })
                body.AllowSelfBubbles(!isMerged);
    }
}
