using System.Globalization;
using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Config;
using Game.Models;
using Game.Shop;
using SVCore;

namespace Game.Ui;

/// <summary>Sells the lives that are missing, all at once. An advertisement brings one life.</summary>
public sealed class UIExtraLivesContext : BaseUIContext
{
    [InjectMark] readonly AdsModel _ads = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly FormulasEvaluator _formulas = null!;
    [InjectMark] readonly PlayerModel _player = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

    const double UsualPrice = 5;   // coins a life
    const string AdPlacement = "extra_lives";

    readonly StringProperty _refillCoinsCount = new(""), _livesCount = new(""), _timeToRegen = new("");
    readonly BoolProperty _isInteractableCoinsButton = new(), _isTimeVisible = new(), _isVisibleAdButton = new();
    readonly IntProperty _coins = new();
    readonly TransformProperty _buyButton = new();
    readonly SerialDisposable _viewDisposables = new();
    int _refillPricePerLive;
    long _shownSeconds;
    bool _livesRefilled;

    static bool PausesGame => GetState<ExtraLivesState>().Data.PauseGame;

    int MissingLives => _player.MaxLives - _player.Lives.Value;

    public void RefillForCoins()
    {
        if (IsStatesBusy || !_isInteractableCoinsButton.Value)
            return;
        var count = MissingLives;
        var price = new CurrencyAmount(CurrencyTypeEnum.Soft, count * _refillPricePerLive);
        if (!_purchases.TryPay(price, GenericOperationSource.ExtraLives, "extra_lives", count, PausesGame))
            return;
        _viewDisposables.Disposable = null;   // the window goes as it was
        _player.RefillLives(GenericOperationSource.ExtraLives);
        CoreHub.SoundController.PlayUISound(UISoundType.Pay);
        _livesRefilled = true;
        Back();
    }

    public void OnClickRefillForAd()
    {
        if (!IsStatesBusy && MissingLives > 0)
            RefillForAd().Forget();
    }

    async Task RefillForAd()
    {
        if (!await UnavailableAdState.WatchAsync(AdPlacement, PausesGame))
            return;
        _viewDisposables.Disposable = null;
        _player.AddLife(GenericOperationSource.ExtraLives);
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
        if (!IsActivated)
            return;
        _livesRefilled = true;
        Back();
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (IsStatesBusy)
            return;
        if (!_livesRefilled || GetState<ExtraLivesState>().Data.OnRefill is not { } onRefill)
        {
            GoBack();
            return;
        }
        CoreHub.States.RemoveStateFromStack<ExtraLivesState>();   // nobody wants to come back here
        onRefill();
    }

    protected override void OnShadowClicked() => Back();

    protected override void OnActivate()
    {
        base.OnActivate();
        _livesRefilled = false;
        _shownSeconds = -1;
        _refillPricePerLive = (int)Math.Round(_formulas.EvaluateOrDefault(FormulaId.PriceForExtraLives, UsualPrice));
        _viewDisposables.Disposable = new CompositeDisposable(
            _player.Lives.Subscribe(ShowLives),
            _currencies.ObserveBalance(CurrencyTypeEnum.Soft).Subscribe(coins => _coins.Value = coins));
    }

    protected override void OnDeactivate()
    {
        _viewDisposables.Disposable = null;
        base.OnDeactivate();
    }

    protected override void OnUpdate()
    {
        if (!IsActivated)
            return;
        var seconds = _player.SecondsToNextLife;
        if (seconds == _shownSeconds || _livesRefilled)
            return;
        _shownSeconds = seconds;
        _timeToRegen.Value = TimeLeftFormatter.FormatClock(seconds);
    }

    void ShowLives(int lives)
    {
        _livesCount.Value = $"{lives}/{_player.MaxLives.Value}";
        _refillCoinsCount.Value = (MissingLives * _refillPricePerLive).ToString(CultureInfo.InvariantCulture);
        _isInteractableCoinsButton.Value = _isTimeVisible.Value = MissingLives > 0;
        _isVisibleAdButton.Value = MissingLives > 0 && CoreHub.Time.Now >= _ads.GetNextRefreshTime(AdLotKind.ExtraLives);
    }
}
