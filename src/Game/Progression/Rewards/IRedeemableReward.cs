using Game.Models;

namespace Game.Progression;

/// <summary>A reward that can be given as it is.</summary>
public interface IRedeemableReward
{
    void Redeem(GenericOperationSource source, int amount);
}

/// <summary>A reward that consists of others. How much of each is drawn anew every time.</summary>
public interface ICompositeReward
{
    List<RewardAmount.ResolvedReward> ResolveParts();
}
