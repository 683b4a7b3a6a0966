using Game.Clients;
using Game.Level;
using Game.Models;
using Game.World;

namespace Game.Equipment;

/// <summary>A stall in the street: guests order in front of it, get what the waiter brings, and go.</summary>
public sealed class StallStation : LineStation<StallViewPlacement>
{
    StallConfig? _config;
    DishServer? _dishes;
    QueuedClient? _lastAnnounced;

    protected override double BonusPatience => _config?.BonusPatience ?? 0;

    protected override bool IsActive => base.IsActive && _config != null;

    protected override void OnInit()
    {
        Line.WithTeleportFilter(static wish => wish is GoToStallWishStep { PlaceImmediately: true }).OnHeadArrived(Announce);
        base.OnInit();
        _config = Session.Restaurant.EquipmentDB.Get<StallConfig>();
        _dishes = new(Session);
        WhenPlayBegins(() => Schedule(StartOrders));
    }

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case GoToStallWishStep:
                Join(request);
                return true;
            case ReadyWishStep:
                WaitForLevel(request);
                return true;
            case OrderWishStep:
                return TryTakeOrder(request);
            case StallOutWish:
                Leave(request);
                return true;
            default:
                return false;
        }
    }

    void Announce(QueuedClient client)
    {
        if (client == _lastAnnounced)
            return;
        _lastAnnounced = client;
        Session.RestaurantSounds?.Play(RestaurantSoundCue.ReceptionTableSelectRequest);
        Session.Events.OnClientAtReception.Invoke(new(client.ClientId));
    }

    /// <summary>Lets a guest who is here before the level begins order when it does.</summary>
    void WaitForLevel(in WishRequest request)
    {
        if (Line.Find(request.ClientId) is not { } client)
            throw new InvalidOperationException($"Unable to process wish! Client {request.ClientId} is not in the queue!");
        client.WishToken = request.WishTokenFactory(this);
        if (Session.State == SessionState.Play)
            GoOn(client);
    }

    void StartOrders()
    {
        foreach (var client in (QueuedClient[])[.. Line.Queue])
        {
            if (client.WishToken is not { IsDisposed: false, Wish: ReadyWishStep })
                continue;
            GoOn(client);
            Session.Events.OnClientAtReception.Invoke(new(client.ClientId));
        }
    }

    static void GoOn(QueuedClient client)
    {
        client.WishToken!.Complete(new(WishStep.Outcome.Success));
        ReleaseWish(client);
    }

    /// <summary>Answers a tap on the first guest; only he is served.</summary>
    protected override void TapGuest(QueuedClient client)
    {
        if (client == Line.Current.Value)
            base.TapGuest(client);
    }

    protected override void Attend(AgentActionHandle waiter)
    {
        if (Line.Current.Value is not { WishToken: { Wish: OrderWishStep order } service } client)
        {
            waiter.Dispose();
            return;
        }
        var price = _dishes!.Serve(client.ViewToken, service, waiter.Hands);
        if (price > 0)
            Earn(price.Value, GenericOperationSource.WishOrderCompleted, client.ViewToken);
        if (order.IsComplete)
            Finish(client, order);
        else if (price == null)
        {
            AskFor([.. order.RemainingItems], waiter);
            return;
        }
        waiter.Dispose();
    }

    void Finish(QueuedClient client, OrderWishStep order)
    {
        if (!order.IsLastOrder)
        {
            client.ViewToken.RaiseEvent(ClientEvent.Checkout);
            GoOn(client);
            return;
        }
        SayGoodbye(client, ClientEvent.Checkout);
        Session.Events.OnClientServiceCompleted.Invoke();
        Line.RefreshCurrent();
    }
}
