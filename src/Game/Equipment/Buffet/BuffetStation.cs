using System.Linq;
using System.Reactive;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.World;

namespace Game.Equipment;

/// <summary>The buffet. Guests help themselves, one after the other, as long as the waiter fills it again.</summary>
public sealed class BuffetStation : LineStation<BuffetViewPlacement>
{
    readonly ReactiveValue<IReadOnlyList<BaseItemConfig>> _items = new([]);
    readonly Emitter<Unit> _refilled = new();
    BuffetConfig? _config;

    protected override double BonusPatience => _config?.BonusPatience ?? 0;

    protected override bool IsActive => base.IsActive && _config != null;

    protected override void OnInit()
    {
        base.OnInit();
        _config = Session.Restaurant.EquipmentDB.Get<BuffetConfig>();
        if (!IsActive)
            return;
        Disposables.Add(Placement!.BindData(new(() => _config!.Slots, _items, _refilled, Won, Lost)));
        Disposables.Add(Line.Current.Subscribe(_ => ServeNext()));
    }

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case GoToBuffetWishStep:
                Join(request);
                return true;
            case BuffetWishStep:
                Leave(request);
                return true;
            case OrderWishStep:
                return TryTakeOrder(request);
            default:
                return false;
        }
    }

    /// <summary>Gives the first guest in line a portion, if there is one. Then the next guest is first.</summary>
    void ServeNext()
    {
        if (_items.Value.Count == 0 || Line.Current.Value is not { } client)
            return;
        if (client.WishToken is not { IsDisposed: false, Wish: OrderWishStep { Result: null } order })
            return;
        var portion = _config!.ProductionItem!;
        var body = client.ViewToken;
        if (_config.ShouldGiveItem)
        {
            body.SetInteraction(new(EatingMode.Hold, portion));
            body.SetStateFlag(ClientStateFlags.HasFood, true);
        }
        Session.RestaurantSounds?.Play(RestaurantSoundCue.TakeItem);
        Earn(PriceCalculator.GetPrice(portion.Price, order), GenericOperationSource.WishOrderCompleted, body);
        order.TryDeliverItem(portion);
        SayGoodbye(client, ClientEvent.OrderReceived);
        _items.Value = [.. _items.Value.Skip(1)];
        Line.RefreshCurrent();
    }

    protected override void Attend(AgentActionHandle waiter)
    {
        if (Session.State != SessionState.Play || _config!.RefillItem is not { } refill)
        {
            waiter.Dispose();
            return;
        }
        if (!waiter.Hands.Remove(refill))
        {
            AskFor([refill], waiter);
            return;
        }
        Refill();
        waiter.Dispose();
    }

    /// <summary>Fills all places. What the waiter brings to a full buffet is used up all the same.</summary>
    void Refill()
    {
        var missing = _config!.Slots - _items.Value.Count;
        if (missing <= 0)
            return;
        for (; missing > 0; missing--)
        {
            _items.Value = [.. _items.Value, _config.ProductionItem!];
            ServeNext();
        }
        _refilled.OnNext(default);
    }

    public override void Stop()
    {
        base.Stop();
        _items.Value = [];
    }
}
