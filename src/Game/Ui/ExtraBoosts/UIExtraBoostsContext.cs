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
    [InjectMark] readonly BoostsContext _boosts = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

    const double UsualPrice = 100;   // coins a pack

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
        var offer = Offer;
        var price = new CurrencyAmount(CurrencyTypeEnum.Soft, _currencyAmount.Value);
        var isPaid = _purchases.TryPay(price, GenericOperationSource.ExtraBoosts, item: null, pauseGame: true);
        CoreHub.SoundController.PlayUISound(isPaid ? UISoundType.Pay : UISoundType.DefaultBtn);
        if (!isPaid)
            return;
        _boosts.IncreaseBoostCount(offer.BoostType, _boostsInPack);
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

    /// <summary>Closes the window as soon as it stands.</summary>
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
        if (!_databases.BoostDB.TryGet(offer.BoostType, out var boost) || !BoostParameterMap.IsForSale(offer.BoostType))
        {
            offer.Report(false);
            CloseAsync(GetOnDeactivateCancellationToken()).Forget();
            return;
        }
        _boostName.Value = boost.LocalizedName;
        _boostDescription.Value = boost.LocalizedDescription;
        _boostIcon.Value = boost.Icon;
        _boostCount.Value = _boostsInPack;
        _currencyIcon.Value = _currencies.GetIcon(CurrencyTypeEnum.Soft);
        var price = _databases.FormulasEvaluator.EvaluateOrDefault(BoostParameterMap.GetPriceFormula(offer.BoostType), UsualPrice);
        _currencyAmount.Value = (int)Math.Round(price, MidpointRounding.ToEven);
    }
}
