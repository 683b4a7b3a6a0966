using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

using CollectStateEnum = TreasureLotView.CollectStateEnum;

/// <summary>What the windows of both treasures share: the time that is left, and how the lot in front is bought.</summary>
public abstract class TreasureWindow<TModel> : ReturningContext where TModel : TreasureModel
{
    [InjectMark] protected readonly TModel Model = null!;
    [InjectMark] readonly GameEvents _gameEvents = null!;
    [InjectMark] readonly ParticleControllerContext _particles = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

    const float HintSeconds = 0.9f;
    const float HintSpread = 75;   // hints are wider than the rewards that they rise from

    [Authored] Sprite? _coinsIcon = null;

    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _timeUpdater = new();
    int _shownSeason;
    bool _isBuying;

    protected Sprite? CoinsIcon => _coinsIcon;

    protected abstract GenericOperationSource Source { get; }

    protected abstract TreasureStateData StateData { get; }

    /// <summary>The lot that can be had now, if it is on the screen.</summary>
    protected abstract TreasureLotView? FindNext();

    protected override void OnActivate()
    {
        base.OnActivate();
        _shownSeason = -1;
        _isBuying = false;
        StateData.FindNext = FindNext;
        Model.CurrentTier.Subscribe(tier => StateData.Tier = tier).AddTo(OnDeactivateDisposables);
        Model.Season.Subscribe(Follow).AddTo(OnDeactivateDisposables);
        _gameEvents.OnEventPresentation.Invoke(new(EventPresentationKind.EndlessTreasure));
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

    /// <summary>Closes the window when the treasure is over, which may happen while it is still opening.</summary>
    static async Task LeaveAsync(CancellationToken token)
    {
        await Wait.While(static () => IsStatesBusy, token);
        GoBack();
    }

    /// <summary>Shows the lots, from the one that can be had now on.</summary>
    protected abstract void ShowLots();

    /// <summary>Goes on to the next lot: the player has what this one held.</summary>
    protected abstract void OnCollected(TreasureLotView lot);

    /// <summary>Buys a lot, if it is the one in front. That can be bought only once.</summary>
    protected void Buy(TreasureLotView view)
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy || _isBuying || view.CollectState.Value != CollectStateEnum.Available || view.Tier != Model.CurrentTier.Value)
            return;
        if (!view.Lot.CanAfford())
            CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
        _isBuying = true;
        var season = Model.SavedSeasonNumber.Value;
        _purchases.BuyAndRedeem(view.Lot, Source, _ => Collect(view, season), _ => _isBuying = false);
    }

    /// <param name="season">The season in which the player has begun to pay.</param>
    void Collect(TreasureLotView view, int season)
    {
        _isBuying = false;
        if (Model.SavedSeasonNumber.Value != season)
            return;   // it ended while the player was paying, and the new one begins with its first lot
        Model.Collect();
        CoreHub.SoundController.PlayUISound(view.Lot.IsPaid() ? UISoundType.Pay : UISoundType.Get);
        if (!IsActivated)
            return;
        OnCollected(view);
        ShowRewards(view);
    }

    void ShowRewards(TreasureLotView view)
    {
        var rewards = view.Rewards.FindAll(static reward => reward.IsVisible.Value);
        for (var i = 0; i < rewards.Count; i++)
        {
            var offset = (i - (rewards.Count - 1) / 2f) * HintSpread;
            ShowReward(rewards[i].Source.Value, rewards[i].Icon.Value, rewards[i].Count.Value, offset);
        }
    }

    /// <summary>Lets a reward rise from where it lay.</summary>
    /// <param name="offset">How far to the right of that, in units of the interface.</param>
    protected void ShowReward(Transform? source, Sprite? icon, string? amount, float offset = 0)
    {
        if (_particles.ShowReward(source, icon, amount ?? "") is not { } hint)
            return;
        hint.SetShowTime(HintSeconds);
        hint.Transform.LocalPosition += new Vector3(offset, 0, 0);
    }

    protected static void SayNotYet(Transform? place, PopupOrientation orientation)
    {
        if (!place.IsAlive())
            return;
        var text = LocKeys.UI.WindowEndlessTreasureSnakeNobuy.Localize();
        UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(place), orientation, text));
    }
}
