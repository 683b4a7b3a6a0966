using System.Linq;
using Game.Progression;

namespace Game.Events;

/// <summary>Makes one reward of many equal ones, so that a whole season fits on the screen.</summary>
public static class BattlepassRewardCollector
{
    /// <summary>Sums up currencies and boosts. They come behind everything else.</summary>
    public static List<RewardAmount.ResolvedReward> Merge(IReadOnlyList<RewardAmount.ResolvedReward> rewards) =>
    [
        .. rewards.Where(static reward => !CanBeSummed(reward)),
        .. rewards.Where(CanBeSummed).GroupBy(static reward => reward.Reward)
            .Select(static kind => Sum(kind.Key, kind.Sum(static reward => reward.Amount.Value))),
    ];

    static bool CanBeSummed(RewardAmount.ResolvedReward reward) => reward.Reward is CurrencyRewardConfig or BoostRewardConfig;

    static RewardAmount.ResolvedReward Sum(BaseRewardConfig? reward, int sum) => new RewardAmount(reward, new(sum)).Resolve();
}
