using System.Globalization;
using Engine;
using Game.Models;
using Game.Ui;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>A reward, and from how much to how much of it. How much it really is, is drawn once and then stays.</summary>
[Authored]
public sealed class RewardAmount
{
    public BaseRewardConfig? Reward;
    public IntRange AmountRange = new();

    public RewardAmount() { }

    public RewardAmount(BaseRewardConfig? reward, IntRange amountRange) => (Reward, AmountRange) = (reward, amountRange);

    /// <summary>Draws from the game's shared chance unless a source is given.</summary>
    public ResolvedReward Resolve(IRandomSource? random = null) => new(Reward, AmountRange.Roll(random));

    public LocalizedString LocalizedName => Reward?.LocalizedName ?? default;

    public LocalizedString LocalizedDescription => Reward?.LocalizedDescription ?? default;

    public Sprite? Icon => Reward?.Icon;

    public Sprite? GroupIcon => Reward?.GroupIcon;

    /// <summary>How much it can be. Amulets are counted in seconds and shown as a time.</summary>
    public string AmountText => !IsTime(Reward) ? AmountRange.DisplayText
        : AmountRange.Min == AmountRange.Max ? TimeLeftFormatter.FormatDuration(AmountRange.Min)
        : $"{TimeLeftFormatter.FormatDuration(AmountRange.Min)} - {TimeLeftFormatter.FormatDuration(AmountRange.Max)}";

    public RewardAmount Multiply(int factor) => new(Reward, IntRange.Multiply(AmountRange, factor));

    static bool IsTime(BaseRewardConfig? reward) => reward is CurrencyRewardConfig { CurrencyType: var currency } && CurrencyTypeHelpers.IsAmulet(currency);

    /// <summary>So much and no more: what is shown is what the player gets.</summary>
    public sealed record ResolvedReward(BaseRewardConfig? Reward, IntRange.Rolled Amount)
    {
        public LocalizedString LocalizedName => Reward?.LocalizedName ?? default;

        public Sprite? Icon => Reward?.Icon;

        public string AmountText => IsTime(Reward) ? TimeLeftFormatter.FormatDuration(Amount.Value)
            : (Reward is PiggyBankRewardConfig piggyBank ? piggyBank.GetAmount() : Amount.Value).ToString(CultureInfo.InvariantCulture);

        /// <summary>Gives it to the player. A bundle is unpacked.</summary>
        public void Redeem(GenericOperationSource source)
        {
            if (Reward is IRedeemableReward redeemable)
                redeemable.Redeem(source, Amount.Value);
            else if (Reward is ICompositeReward bundle)
                RewardAmountListTools.Redeem(bundle.ResolveParts(), source);
            else
                Prod.LogError($"{Reward?.Name} can't be redeemed");
        }

        public ResolvedReward Multiply(int factor) => new(Reward, Amount.Multiply(factor));
    }
}
