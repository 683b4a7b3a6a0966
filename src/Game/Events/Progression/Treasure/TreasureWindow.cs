using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Models;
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
public abstract class TreasureWindow<TModel> : ReturningContext where TModel : TreasureModel
{
    const float HintSeconds = 0.9f, HintSpread = 75;   // they are wider than what they rise from

    [Authored] Sprite? _coinsIcon = null;

    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _timeUpdater = new();
    int _shownSeason;
    bool _isBuying;

    protected TModel Model { get; private set; } = null!;

    protected Sprite? CoinsIcon => _coinsIcon;

    protected abstract GenericOperationSource Source { get; }

    protected abstract TreasureStateData StateData { get; }

    /// <summary>The lot that can be had now, if it is on the screen.</summary>
    protected abstract TreasureLotView? FindNext();

    protected override void OnActivate()
    {
        base.OnActivate();
        (Model, _shownSeason, _isBuying) = (CoreHub.Models.Get<TModel>(), -1, false);
        StateData.FindNext = FindNext;
        Model.CurrentTier.Subscribe(tier => StateData.Tier = tier).AddTo(OnDeactivateDisposables);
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
            ShowRewards(view);
        }, _ => _isBuying = false);
    }

    static void ShowRewards(TreasureLotView view)
    {
        var rewards = view.Rewards.FindAll(static reward => reward.IsVisible.Value);
        for (var i = 0; i < rewards.Count; i++)
            ShowReward(rewards[i].Source.Value, rewards[i].Icon.Value, rewards[i].Count.Value, (i - (rewards.Count - 1) / 2f) * HintSpread);
    }

    /// <param name="offset">To the right, in units of the interface.</param>
    protected static void ShowReward(Transform? source, Sprite? icon, string? amount, float offset = 0)
    {
        if (GetContext<ParticleControllerContext>().ShowReward(source, icon, amount ?? "") is not { } hint)
            return;
        hint.SetShowTime(HintSeconds);
        hint.Transform.LocalPosition += new Vector3(offset, 0, 0);
    }

    protected static void SayNotYet(Transform? place, PopupOrientation orientation)
    {
        if (place.IsAlive())
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(place), orientation, LocKeys.UI.WindowEndlessTreasureSnakeNobuy.Localize()));
    }
}
