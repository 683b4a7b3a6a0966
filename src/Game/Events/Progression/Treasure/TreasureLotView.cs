using Binding;
using Engine;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Services.Ads;
using SVCore;

namespace Game.Events;

/// <summary>What a treasure's window shows of a lot.</summary>
public sealed class TreasureLotView : NestedPropertiesData
{
    public enum CollectStateEnum
    {
        Hidden = 0,
        Locked = 1,
        Available = 2,
        Collected = 4,
    }

    public enum TreasureTypeEnum
    {
        Common = 0,
        Gold = 1,
    }

    public sealed class RewardListElement : BaseListElementData
    {
        public new readonly BoolProperty IsVisible = new();
        public readonly BoolProperty Shine = new();
        public readonly StringProperty Count = new("");
        public readonly SpriteProperty Icon = new();

        /// <summary>Where the reward rises from when the player gets it.</summary>
        public readonly TransformProperty Source = new();
    }

    public readonly EnumProperty<CollectStateEnum> CollectState = new();
    public readonly EnumProperty<TreasureTypeEnum> TreasureType = new();
    public readonly IntProperty Number = new();
    public readonly StringProperty Price = new("");
    public readonly SpriteProperty PriceIcon = new();
    public readonly BoolProperty IsFreeAds = new(), IsPaid = new();
    public readonly CommandProperty BuyAction = new();
    public readonly TransformProperty BuyButtonSource = new();
    public readonly ListProperty<RewardListElement> Rewards = new();

    public SceneObject? BuyButtonObject => BuyButtonSource.Value?.SceneObject;

    /// <summary>The number of the lot in the treasure, counted from 0.</summary>
    public int Tier { get; private set; }

    public TreasureLot Lot { get; private set; } = null!;

    public void Show(int tier, TreasureLot lot)
    {
        Tier = tier;
        Lot = lot;
        Number.Value = tier + 1;
        Price.Value = lot.PriceText();
        IsPaid.Value = lot.IsPaid();
        PriceIcon.Value = lot.PriceIcon(CoreHub.Models.Get<CurrencyModel>());
        IsFreeAds.Value = lot.Price.Kind == PriceKind.RewardedAd && AdsManager.Instance.IsFreeAds;
    }

    /// <param name="coinsIcon">The heap that is shown for coins.</param>
    public void ShowRewards(IReadOnlyList<RewardAmount> rewards, Sprite? coinsIcon)
    {
        while (Rewards.Count < rewards.Count)
            Rewards.Add();
        for (var i = 0; i < Rewards.Count; i++)
        {
            var view = Rewards[i];
            view.IsVisible.Value = i < rewards.Count;
            if (i >= rewards.Count)
                continue;
            view.Count.Value = rewards[i].AmountText;
            view.Icon.Value = IsCoins(rewards[i]) ? coinsIcon : rewards[i].Icon;
            view.Shine.Value = rewards[i].Reward is { ImportantReward: true };
        }
    }

    /// <param name="currentTier">The number of the lot that can be had.</param>
    public void UpdateStatus(int currentTier, bool instant)
    {
        TreasureType.SetValue(Tier <= currentTier ? TreasureTypeEnum.Gold : TreasureTypeEnum.Common, instant);
        CollectState.SetValue(StateAt(currentTier), instant);
    }

    CollectStateEnum StateAt(int currentTier)
    {
        if (Tier == currentTier)
            return CollectStateEnum.Available;
        return Tier < currentTier ? CollectStateEnum.Collected : CollectStateEnum.Locked;
    }

    public static bool IsCoins(RewardAmount reward) => reward.Reward is CurrencyRewardConfig { CurrencyType: CurrencyTypeEnum.Soft };
}
