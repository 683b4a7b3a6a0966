using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Events;

using CollectStateEnum = TreasureLotView.CollectStateEnum;

/// <summary>What the windows of both treasures share: the time that is left, and how the lot in front is bought.</summary>
public abstract class TreasureWindow<TModel> : BaseUIContext where TModel : TreasureModel
{
    const float HintSeconds = 0.9f;

    [Authored] Sprite? _coinsIcon = null;

    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _timeUpdater = new();
    int _shownSeason;
    bool _isBuying;

    protected TModel Model { get; private set; } = null!;

    protected Sprite? CoinsIcon => _coinsIcon;

    protected abstract GenericOperationSource Source { get; }

    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (!IsStatesBusy)
            GoBack();
    }

    protected override void OnShadowClicked()
    {
        base.OnShadowClicked();
        Close();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        (Model, _shownSeason, _isBuying) = (CoreHub.Models.Get<TModel>(), -1, false);
        Model.Season.Subscribe(Follow).AddTo(OnDeactivateDisposables);
        StartState.Running?.Events.OnEventPresentation.Invoke(new(EventPresentationKind.EndlessTreasure));
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _timeUpdater.Disposable = null;
    }

    void Follow(EventSeason<TreasureModel> season)
    {
        if (!season.IsActive)
        {
            LeaveAsync(GetOnDeactivateCancellationToken()).Forget();
            return;
        }
        _timeUpdater.Disposable = SeasonTime.Show(season, _seasonTime);
        if (_shownSeason != season.SeasonNumber)
            ShowLots();
        _shownSeason = season.SeasonNumber;
    }

    /// <summary>The treasure is over; that may happen while the window is still opening.</summary>
    static async Task LeaveAsync(CancellationToken token)
    {
        await Wait.While(static () => IsStatesBusy, token);
        GoBack();
    }

    /// <summary>From the one that can be had now.</summary>
    protected abstract void ShowLots();

    /// <summary>The player has what the lot held, and the next one is in front.</summary>
    protected abstract void OnCollected(TreasureLotView lot);

    /// <summary>Only the lot in front can be bought, and only once.</summary>
    protected void Buy(TreasureLotView view)
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy || _isBuying || view.CollectState.Value != CollectStateEnum.Available || view.Tier != Model.CurrentTier.Value)
            return;
        var (lot, season) = (view.Lot, Model.SavedSeasonNumber.Value);
        if (!lot.CanAfford())
            CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
        _isBuying = true;
        GetContext<PurchaseContext>().BuyAndRedeem(lot, Source, _ =>
        {
            _isBuying = false;
            if (Model.SavedSeasonNumber.Value != season)
                return;   // the season ended while the player was paying, and the new one begins with its first lot
            Model.Collect();
            CoreHub.SoundController.PlayUISound(lot.IsPaid() ? UISoundType.Pay : UISoundType.Get);
            if (!IsActivated)
                return;
            OnCollected(view);
            foreach (var reward in view.Rewards)
                if (reward.IsVisible.Value)
                    ShowReward(reward.Source.Value, reward.Icon.Value, reward.Count.Value);
        }, reason =>
        {
            _isBuying = false;
            if (reason == PurchaseContext.BuyRequestFailedReasonEnum.NotEnough)
                new NotEnoughCurrencyHandler(CoreHub.States, pauseOnPurchase: false).Handle(lot.Price.Amount, view.BuyButtonSource.Value);
        });
    }

    protected static void ShowReward(Transform? source, Sprite? icon, string? amount) =>
        GetContext<ParticleControllerContext>().ShowReward(source, icon, amount ?? "")?.SetShowTime(HintSeconds);

    protected static void SayNotYet(Transform? place, PopupOrientation orientation)
    {
        if (place.IsAlive())
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(place), orientation, LocKeys.UI.WindowEndlessTreasureSnakeNobuy.Localize()));
    }
}
