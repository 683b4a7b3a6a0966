using Game.Models;
using Game.Progression;

namespace Game.Level;

/// <summary>What the player gets for a won level besides its money.</summary>
public sealed class LevelRewardList
{
    readonly List<RewardAmount.ResolvedReward> _items = [];

    public IReadOnlyList<RewardAmount.ResolvedReward> Items => _items;

    public void Add(RewardAmount.ResolvedReward reward) => _items.Add(reward);

    /// <summary>Gives everything to the player.</summary>
    public void Redeem() => _items.Redeem(GenericOperationSource.LevelCompleted);
}
