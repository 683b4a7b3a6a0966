using Engine;
using Game.Models;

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

    public sealed record ResolvedReward(BaseRewardConfig? Reward, IntRange.Rolled Amount);
}
