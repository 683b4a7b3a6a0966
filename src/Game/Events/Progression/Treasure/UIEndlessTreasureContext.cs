using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Models;
using Game.Ui;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Events;

using CollectStateEnum = TreasureLotView.CollectStateEnum;

/// <summary>The window of the treasure that lies in a line: an endless list, which stands at the chest that can be opened now.</summary>
public sealed class UIEndlessTreasureContext : TreasureWindow<EndlessTreasureModel>
{
    const int Endless = 999_999;
    const float PauseBeforeScroll = 1;

    [Authored] EventReference _scrollSound = default;

    readonly VirtualListProperty<EndlessTreasureListElement> _items;

    public sealed class EndlessTreasureListElement : VirtualListElementData
    {
        public readonly NestedProperties<TreasureLotView> Lot = new();

        /// <summary>The coins in the chest, which lie apart from the other prizes.</summary>
        public readonly IntProperty CoinsAmount = new();

        public readonly BoolProperty HaveRewards = new();
        public readonly TransformProperty CoinsSource = new(), HintPoint = new();

        /// <summary>The player has tapped the chest beside its button.</summary>
        public readonly CommandProperty BackClickAction = new();

        public readonly CommandProperty CollectedEvent = new();

        public void Show(int tier, TreasureLot lot)
        {
            var others = lot.Rewards.Where(static reward => !TreasureLotView.IsCoins(reward)).ToArray();
            Lot.Value.Show(tier, lot);
            Lot.Value.ShowRewards(others, null);
            HaveRewards.Value = others.Length > 0;
            CoinsAmount.Value = lot.Rewards.Except(others).Sum(static reward => reward.AmountRange.Min);
        }
    }

    public UIEndlessTreasureContext() => _items = new(ShowRow);

    protected override GenericOperationSource Source => GenericOperationSource.EndlessTreasureEvent;

    protected override TreasureStateData StateData => GetState<EndlessTreasureState>().GetData();

    protected override TreasureLotView? FindNext() => _items.GetElementData(Model.CurrentTier.Value)?.Lot.Value;

    protected override void ShowLots()
    {
        _items.Count = Endless;
        _items.ScrollTo(Model.CurrentTier.Value, 0);
        ScrollWhenLaidOutAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    async Task ScrollWhenLaidOutAsync(CancellationToken token)
    {
        await Wait.Frames(2, token);
        _items.ScrollTo(Model.CurrentTier.Value, 0);
    }

    void ShowRow(int tier, EndlessTreasureListElement? row)
    {
        var lot = row!.Lot.Value;
        row.Show(tier, Model.GetLot(tier));
        lot.UpdateStatus(Model.CurrentTier.Value, instant: true);
        lot.BuyAction.Subscribe(_ => Buy(lot)).AddTo(row.UnbindDisposables);
        row.BackClickAction.Subscribe(_ =>
        {
            if (lot.CollectState.Value != CollectStateEnum.Available)
                SayNotYet(row.HintPoint.Value, PopupOrientation.Below);
        }).AddTo(row.UnbindDisposables);
    }

    protected override void OnCollected(TreasureLotView lot)
    {
        if (_items.TryGetElementData(lot.Tier, out var row))
        {
            lot.UpdateStatus(Model.CurrentTier.Value, instant: false);
            row!.CollectedEvent.Invoke();
            if (row.CoinsAmount.Value > 0)
                ShowReward(row.CoinsSource.Value, CoinsIcon, StringTools.IntToString(row.CoinsAmount.Value));
        }
        ComeToNextAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    async Task ComeToNextAsync(CancellationToken token)
    {
        await Wait.RealSeconds(PauseBeforeScroll, token);
        var tier = Model.CurrentTier.Value;
        if (_items.TryGetElementData(tier, out var next))
            next!.Lot.Value.UpdateStatus(tier, instant: false);
        CoreHub.SoundController.Play2DSound(_scrollSound);
        _items.ScrollTo(tier);
    }
}
