using Engine;
using Game.Models;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>What guests give who think aloud in the menu.</summary>
public sealed class ThinkingBubblesConfig : Asset
{
    [Authored] List<RewardConfig> _rewardVariants = [];

    [Authored]
    public sealed class RewardConfig
    {
        public CurrencyTypeEnum Currency;

        /// <summary>The greatest amount is never reached, unless it is also the smallest.</summary>
        public IntRange Amount = new();
        public int Weight;
    }

    public CurrencyAmount PickReward()
    {
        var picked = RandomTools.RandomByWeight(_rewardVariants, static variant => variant.Weight)
            ?? throw new InvalidOperationException("No thought has a reward.");
        return new(picked.Currency, Engine.Random.Range(picked.Amount.Min, picked.Amount.Max));
    }
}
