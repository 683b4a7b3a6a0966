using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Equipment;

/// <summary>A machine, a stand or a photo corner from which guests want one thing. The waiter only has to press the button.</summary>
public sealed class VendingStation : LineStation<VendingViewPlacement>
{
    const double SecondsToReach = 0.1, SecondsToPress = 0.2, SecondsToProduce = 0.2;

    readonly Emitter<Unit> _produced = new();
    VendingConfig? _config;

    protected override double BonusPatience => _config?.BonusPatience ?? 0;

    protected override void OnInit()
    {
        base.OnInit();
        _config = Session.Restaurant.EquipmentDB.Get<VendingConfig>();
        if (Placement != null)
            Disposables.Add(Placement.BindData(_produced, Won, Lost));
    }

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case VendingReturnWishStep:
                Join(request);
                return true;
            case VendingWishStep:
                Leave(request);
                return true;
            case OrderWishStep:
                return TryTakeOrder(request);
            default:
                return false;
        }
    }

    protected override void Attend(AgentActionHandle waiter)
    {
        if (Line.Current.Value is not { WishToken: { Wish: OrderWishStep order } service } client)
        {
            waiter.Dispose();
            return;
        }
        var price = PriceCalculator.GetPrice((order.Items[0] as IOrderableItem)?.Price ?? 0, order);
        service.PausePatience();
        // When he is called away before he is done, the guest waits on.
        Disposable.Create(() =>
        {
            if (!service.IsDisposed && order.Result == null)
                service.ResumePatience();
        }).AddTo(waiter);
        waiter.Wait(SecondsToReach).Subscribe(_ =>
        {
            waiter.SetInteraction(AgentInteraction.ButtonInteraction);
            waiter.Wait(SecondsToPress).Subscribe(_ =>
            {
                _produced.OnNext(default);
                waiter.Wait(SecondsToProduce).Subscribe(_ =>
                {
                    HandOver(client, order, price);
                    waiter.Dispose();
                });
            });
        });
    }

    void HandOver(QueuedClient client, OrderWishStep order, int price)
    {
        var item = order.Items[0];
        var body = client.ViewToken;
        order.TryDeliverItem(item);
        if (_config is { ShouldGiveItem: true })
        {
            body.SetInteraction(new(EatingMode.Hold, item));
            body.SetStateFlag(ClientStateFlags.HasFood, true);
        }
        Session.RestaurantSounds?.Play(RestaurantSoundCue.TakeItem);
        Earn(price, GenericOperationSource.WishOrderCompleted, body);
        SayGoodbye(client, ClientEvent.OrderReceived);
        Line.RefreshCurrent();
    }
}
