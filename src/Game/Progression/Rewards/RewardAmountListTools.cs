using System.Linq;
using Game.Models;

namespace Game.Progression;

/// <summary>Draws and gives many rewards at once.</summary>
public static class RewardAmountListTools
{
    /// <param name="random">Draws one amount after the other; none for the game's shared chance.</param>
    public static List<RewardAmount.ResolvedReward> Resolve(this IReadOnlyList<RewardAmount> rewards, IRandomSource? random = null) =>
        [.. rewards.Select(reward => reward.Resolve(random))];

    public static void Redeem(this IReadOnlyList<RewardAmount.ResolvedReward> rewards, GenericOperationSource source)
    {
        foreach (var reward in rewards)
            reward.Redeem(source);
    }
}
