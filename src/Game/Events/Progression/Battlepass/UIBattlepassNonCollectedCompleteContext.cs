using System.Linq;
using Binding;
using Engine;
using Game.Config;
using Game.Progression;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The season has ended, and the player has left something there. He gets it when he leaves, and can open the golden side before.
/// </summary>
public sealed class UIBattlepassNonCollectedCompleteContext : BaseUIContext
{
    [InjectMark] readonly BattlepassModel _model = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;

    const float SecondsToRunPast = 2.5f;

    readonly ListProperty<RewardElement> _freeRewards = new(), _goldRewards = new();
    readonly FlagProperty<BattlepassCompletionOptions> _options = new();
    readonly IntProperty _tracksCount = new();
    readonly SpriteProperty _priceIcon = new();
    readonly StringProperty _price = new("");
    readonly CommandProperty _purchase = new(), _continue = new();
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

        /// <param name="box">The picture for several rewards.</param>
        public RewardElement(IReadOnlyList<RewardAmount> rewards, int times, Sprite? box, bool isLocked)
        {
            var isSingle = rewards.Count == 1;
            _icon.Value = isSingle ? rewards[0].Icon : box;
            _amount.Value = isSingle ? rewards[0].Multiply(times).AmountText : "1";
            _isLocked.Value = isLocked;
        }
    }

    /// <summary>Ends the season, gives the player what he has left there, and then shows it.</summary>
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
        _isWaitingForPurchase = false;
        _purchase.Subscribe(_ => PurchaseVipAndCollectRewards()).AddTo(OnDeactivateDisposables);
        _continue.Subscribe(_ => Close()).AddTo(OnDeactivateDisposables);
        ShowOptions();
        ShowRewards();
        RunPast(_freeRewards);
        RunPast(_goldRewards);
    }

    /// <summary>Moves a row from its last prize to the first, so that the player sees all of them although they don't fit.</summary>
    static void RunPast(ListProperty<RewardElement> row)
    {
        row.ScrollTo(row.Count, time: 0);
        row.ScrollTo(0, SecondsToRunPast);
    }

    void ShowOptions()
    {
        var isVip = _model.VipActive.Value;
        var options = BattlepassCompletionOptions.None;
        if (_model.HasRewardsToCollect(isGolden: false) || (isVip && _model.HasRewardsToCollect(isGolden: true)))
            options |= BattlepassCompletionOptions.Collect;
        var lot = isVip ? null : UIBattlepassPremiumContext.Lot;
        if (lot != null)
            options |= BattlepassCompletionOptions.Purchase;
        _options.Value = options;
        (_price.Value, _priceIcon.Value) = lot == null ? ("", null) : UIBattlepassPremiumContext.GetPrice(lot);
    }

    void ShowRewards()
    {
        var config = _databases.BattlepassConfig;
        var isLocked = !_model.VipActive.Value;
        var free = _model.GetTiersToCollect(isGolden: false)
            .Select(tier => new RewardElement(tier.CommonRewards, 1, config.CommonBoxIcon, isLocked: false)).ToList();
        var golden = _model.GetTiersToCollect(isGolden: true)
            .Select(tier => new RewardElement(tier.PremiumRewards, 1, config.GoldenBoxIcon, isLocked)).ToList();
        if (_model.ExtraRewardCount > 0)
            golden.Add(new(config.FinalRewards, _model.ExtraRewardCount, config.GoldenBoxIcon, isLocked));
        _freeRewards.Value = free;
        _goldRewards.Value = golden;
        _tracksCount.Value = (free.Count > 0 ? 1 : 0) + (golden.Count > 0 ? 1 : 0);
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
