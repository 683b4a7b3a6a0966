using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Models;
using Game.Shop;
using SVCore;

namespace Game.Ui;

/// <summary>Sells a pack of one boost. What is bought here can fly straight into the level.</summary>
public sealed class UIExtraBoostsContext : BaseUIContext, IBoostSourceView
{
    const double UsualPrice = 100;

    [Authored] int _boostsInPack = 3;

    readonly LocalizedStringProperty _boostName = new(), _boostDescription = new();
    readonly SpriteProperty _boostIcon = new(), _currencyIcon = new();
    readonly IntProperty _boostCount = new(), _currencyAmount = new();
    readonly BoolProperty _isBoostIconVisible = new(true);
    readonly TransformProperty _iconPosition = new(), _buyButton = new();
    int _iconCaptures;

    Vector3 IBoostSourceView.Position => _iconPosition.Value?.Position ?? Vector3.Zero;

    Vector2 IBoostSourceView.Size => _iconPosition.Value is RectTransform icon ? icon.Rect.Size : Vector2.Zero;

    static ExtraBoostsState.OfferData Offer => GetState<ExtraBoostsState>().Data;

    public IDisposable CaptureIcon()
    {
        _iconCaptures++;
        _isBoostIconVisible.Value = false;
        return Disposable.Create(() => _isBoostIconVisible.Value = --_iconCaptures < 1);
    }

    public void Purchase()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy)
            return;
        var (offer, price) = (Offer, new CurrencyAmount(CurrencyTypeEnum.Soft, _currencyAmount.Value));
        var isPaid = GetContext<PurchaseContext>().TryPay(price, GenericOperationSource.ExtraBoosts, item: null, pauseGame: true);
        CoreHub.SoundController.PlayUISound(isPaid ? UISoundType.Pay : UISoundType.DefaultBtn);
        if (!isPaid)
            return;
        GetContext<BoostsContext>().IncreaseBoostCount(offer.BoostType, _boostsInPack);
        offer.Report(true);
        GoBack();
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (IsStatesBusy)
            return;
        Offer.Report(false);
        GoBack();
    }

    protected override void OnShadowClicked() => Back();

    /// <summary>As soon as the window stands.</summary>
    static async Task CloseAsync(CancellationToken token)
    {
        await Wait.While(static () => IsStatesBusy, token);
        GoBack();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var offer = Offer;
        offer.Origin = this;
        var databases = GetContext<DatabasesContext>();
        if (!databases.BoostDB.TryGet(offer.BoostType, out var boost) || !BoostParameterMap.IsForSale(offer.BoostType))
        {
            offer.Report(false);
            CloseAsync(GetOnDeactivateCancellationToken()).Forget();
            return;
        }
        (_boostName.Value, _boostDescription.Value, _boostIcon.Value) = (boost.LocalizedName, boost.LocalizedDescription, boost.Icon);
        (_boostCount.Value, _currencyIcon.Value) = (_boostsInPack, CoreHub.Models.Get<CurrencyModel>().GetIcon(CurrencyTypeEnum.Soft));
        _currencyAmount.Value = (int)Math.Round(databases.FormulasEvaluator.EvaluateOrDefault(BoostParameterMap.GetPriceFormula(offer.BoostType), UsualPrice), MidpointRounding.ToEven);
    }
}
