using System.Linq;
using Binding;
using Engine;
using Game.Config;
using Game.Progression;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>The season has ended, and the player has left something there. He gets it when he leaves, and can open the golden side before.</summary>
public sealed class UIBattlepassNonCollectedCompleteContext : BaseUIContext
{
    readonly ListProperty<RewardElement> _freeRewards = new(), _goldRewards = new();
    readonly FlagProperty<BattlepassCompletionOptions> _options = new();
    readonly IntProperty _tracksCount = new();
    readonly SpriteProperty _priceIcon = new();
    readonly StringProperty _price = new("");
    readonly CommandProperty _purchase = new(), _continue = new();
    BattlepassModel _model = null!;
    bool _isWaitingForPurchase;

    [Flags]
    public enum BattlepassCompletionOptions
    {
        None = 0,
        Collect = 1,
        Purchase = 2,
        CollectAndPurchase = Collect | Purchase,
    }

    public sealed class RewardElement : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly StringProperty _amount = new("");
        readonly BoolProperty _isLocked = new();

        public RewardElement() { }

        /// <param name="box">Several rewards lie in it.</param>
        public RewardElement(IReadOnlyList<RewardAmount> rewards, int times, Sprite? box, bool isLocked)
        {
            (_icon.Value, _amount.Value) = rewards.Count == 1 ? (rewards[0].Icon, rewards[0].Multiply(times).AmountText) : (box, "1");
            _isLocked.Value = isLocked;
        }
    }

    /// <summary>Ends the season. What the player is entitled to is his before he sees it.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy || _isWaitingForPurchase)
            return;
        var rewards = _model.CollectAllAndComplete();
        if (rewards.Count == 0)
        {
            GoBack();
            return;
        }
        RemoveStateFromStack<BattlepassCompleteState>();   // from the rewards the way leads back to the menu
        RewardState.Show(new(RewardState.MakeEntries(rewards), RewardSource.BattlepassCompletion));
    }

    protected override void OnShadowClicked() => Close();

    protected override void OnActivate()
    {
        base.OnActivate();
        (_model, _isWaitingForPurchase) = (CoreHub.Models.Get<BattlepassModel>(), false);
        _purchase.Subscribe(_ => PurchaseVipAndCollectRewards()).AddTo(OnDeactivateDisposables);
        _continue.Subscribe(_ => Close()).AddTo(OnDeactivateDisposables);
        var (isVip, lot) = (_model.VipActive.Value, UIBattlepassPremiumContext.Lot);
        var canCollect = _model.HasRewardsToCollect(isGolden: false) || (isVip && _model.HasRewardsToCollect(isGolden: true));
        _options.Value = (isVip || lot == null ? 0 : BattlepassCompletionOptions.Purchase) | (canCollect ? BattlepassCompletionOptions.Collect : 0);
        (_price.Value, _priceIcon.Value) = isVip || lot == null ? ("", null) : UIBattlepassPremiumContext.GetPrice(lot);
        ShowRewards(GetContext<DatabasesContext>().BattlepassConfig, isVip);
    }

    void ShowRewards(BattlepassConfig config, bool isVip)
    {
        _freeRewards.Value = [.. _model.GetTiersToCollect(isGolden: false).Select(tier => new RewardElement(tier.CommonRewards, 1, config.CommonBoxIcon, isLocked: false))];
        List<RewardElement> golden = [.. _model.GetTiersToCollect(isGolden: true).Select(tier => new RewardElement(tier.PremiumRewards, 1, config.GoldenBoxIcon, !isVip))];
        if (_model.ExtraRewardCount is > 0 and var count)
            golden.Add(new(config.FinalRewards, count, config.GoldenBoxIcon, !isVip));
        _goldRewards.Value = golden;
        _tracksCount.Value = (_freeRewards.Count > 0 ? 1 : 0) + (golden.Count > 0 ? 1 : 0);
    }

    void PurchaseVipAndCollectRewards()
    {
        if (IsStatesBusy || _isWaitingForPurchase || UIBattlepassPremiumContext.Lot is not { } lot)
            return;
        _isWaitingForPurchase = true;
        UIBattlepassPremiumContext.Buy(lot, isBought =>
        {
            _isWaitingForPurchase = false;
            if (isBought)
                Close();
        });
    }
}
