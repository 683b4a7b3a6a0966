using Binding;
using Engine;
using Game.Config;
using Game.Models;
using Game.Shop;
using SVCore;

namespace Game.Events;

/// <summary>
/// What the golden side of the season menu brings until the end of the season, and what it costs. It opens over any other window.
/// </summary>
public sealed class UIBattlepassPremiumContext : BaseUIContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;

    const int InitialRewardsCount = 8, InitialExtrasCount = 3;

    readonly SpriteProperty _priceIcon = new();
    readonly StringProperty _price = new("");
    readonly ListProperty<BattlepassRewardElement> _rewards = new();
    readonly ListProperty<BattlepassExtrasElement> _extras = new();
    bool _isBuying;

    public sealed class BattlepassRewardElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new();
        readonly SpriteProperty _sprite = new();
        readonly StringProperty _count = new("");

        public void Show(BattlepassConfig.PremiumRewardGroup group)
        {
            _sprite.Value = group.Icon;
            _count.Value = group.TotalText;
            _isEnabled.Value = true;
        }

        public void Hide() => _isEnabled.Value = false;
    }

    public sealed class BattlepassExtrasElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new();
        readonly StringProperty _desc = new("");
        readonly SpriteProperty _icon = new();
        readonly IntProperty _count = new();

        public void Show(Progression.RewardEffectConfig effect)
        {
            _icon.Value = effect.Icon;
            _count.Value = effect.IconDisplayCount;
            _desc.Value = effect.RewardDescription;
            _isEnabled.Value = true;
        }

        public void Hide() => _isEnabled.Value = false;
    }

    /// <summary>The lot that opens the golden side. None when nobody sells it.</summary>
    public static ITradeLot? Lot => GetContext<DatabasesContext>().TradesDB.GetSpecialLot(TradeKind.VIP);

    public static void Show()
    {
        if (Lot != null)
            CoreHub.ContextManager.Activate<UIBattlepassPremiumContext>(ContextActionFlags.Force);
    }

    /// <summary>The price as windows show it: its icon is that of the ticket when it is not paid in currency.</summary>
    public static (string Text, Sprite? Icon) GetPrice(ITradeLot lot)
    {
        var currencies = CoreHub.Models.Get<CurrencyModel>();
        return (lot.PriceText(), lot.PriceIcon(currencies) ?? currencies.GetIcon(CurrencyTypeEnum.GoldenTicket));
    }

    /// <summary>Buys the golden side for the player's season. When he has too little, he is led to the shop.</summary>
    /// <param name="onDone">Told whether the golden side is open now.</param>
    public static void Buy(ITradeLot lot, Action<bool> onDone)
    {
        GetContext<PurchaseContext>().BuyAndRedeem(lot, GenericOperationSource.Battlepass, _ => Open(), _ => onDone(false));

        void Open()
        {
            CoreHub.SoundController.PlayUISound(UISoundType.Pay);
            CoreHub.Models.Get<BattlepassModel>().SetVipActive(true, GenericOperationSource.InAppShop);
            onDone(true);
        }
    }

    public void Buy()
    {
        if (IsStatesBusy || _isBuying || Lot is not { } lot)
            return;
        _isBuying = true;   // until the window opens again: what is bought stays here while it closes
        Buy(lot, _ => Close());
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => Deactivate<UIBattlepassPremiumContext>(ContextActionFlags.Force);

    protected override void OnShadowClicked() => Close();

    protected override void OnPreload()
    {
        base.OnPreload();
        while (_rewards.Count < InitialRewardsCount)
            _rewards.Add();
        while (_extras.Count < InitialExtrasCount)
            _extras.Add();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _isBuying = false;
        var config = _databases.BattlepassConfig;
        var groups = config.GetPremiumRewardGroups(0, config.Count);
        for (var i = 0; i < Math.Max(groups.Count, _rewards.Count); i++)
        {
            var line = i < _rewards.Count ? _rewards[i] : _rewards.Add();
            if (i < groups.Count)
                line.Show(groups[i]);
            else
                line.Hide();
        }
        for (var i = 0; i < Math.Max(config.PremiumEffects.Count, _extras.Count); i++)
        {
            var line = i < _extras.Count ? _extras[i] : _extras.Add();
            if (i < config.PremiumEffects.Count)
                line.Show(config.PremiumEffects[i]);
            else
                line.Hide();
        }
        if (Lot is { } lot)
            (_price.Value, _priceIcon.Value) = GetPrice(lot);
    }
}
