using System.Globalization;
using Engine;
using Game.Models;
using Game.Ui;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>A reward, and how much of it there can be. The real amount is drawn once and then stays.</summary>
[Authored]
public sealed class RewardAmount
{
    public BaseRewardConfig? Reward;
    public IntRange AmountRange = new();

    public RewardAmount() { }

    public RewardAmount(BaseRewardConfig? reward, IntRange amountRange) => (Reward, AmountRange) = (reward, amountRange);

    /// <summary>Draws the real amount, from the game's shared chance unless a source is given.</summary>
    public ResolvedReward Resolve(IRandomSource? random = null) => new(Reward, AmountRange.Roll(random));

    public LocalizedString LocalizedName => Reward?.LocalizedName ?? default;

    public LocalizedString LocalizedDescription => Reward?.LocalizedDescription ?? default;

    public Sprite? Icon => Reward?.Icon;

    public Sprite? GroupIcon => Reward?.GroupIcon;

    /// <summary>How much it can be. Amulets are counted in seconds and shown as a time.</summary>
    public string AmountText
    {
        get
        {
            if (!IsTime(Reward))
                return AmountRange.DisplayText;
            var shortest = TimeLeftFormatter.FormatDuration(AmountRange.Min);
            return AmountRange.Min == AmountRange.Max ? shortest : $"{shortest} - {TimeLeftFormatter.FormatDuration(AmountRange.Max)}";
        }
    }

    public RewardAmount Multiply(int factor) => new(Reward, IntRange.Multiply(AmountRange, factor));

    /// <summary>An amount of this reward as windows show it.</summary>
    public string TextOf(int amount) =>
        IsTime(Reward) ? TimeLeftFormatter.FormatDuration(amount) : amount.ToString(CultureInfo.InvariantCulture);

    static bool IsTime(BaseRewardConfig? reward) =>
        reward is CurrencyRewardConfig { CurrencyType: var currency } && CurrencyTypeHelpers.IsAmulet(currency);

    /// <summary>A reward with its real amount. What is shown is exactly what the player gets.</summary>
    public sealed record ResolvedReward(BaseRewardConfig? Reward, IntRange.Rolled Amount)
    {
        public LocalizedString LocalizedName => Reward?.LocalizedName ?? default;

        public Sprite? Icon => Reward?.Icon;

        public string AmountText
        {
            get
            {
                if (IsTime(Reward))
                    return TimeLeftFormatter.FormatDuration(Amount.Value);
                var amount = Reward is PiggyBankRewardConfig piggyBank ? piggyBank.GetAmount() : Amount.Value;
                return amount.ToString(CultureInfo.InvariantCulture);
            }
        }

        /// <summary>Gives the reward to the player. A bundle is unpacked.</summary>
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
