using System.Linq;
using Game.Config;
using Game.Progression;

namespace Game.Events;

static class EventRewards
{
    /// <summary>Finds what the tables of events call by name.</summary>
    public static RewardAmount[] Resolve(this RewardsDB rewards, IEnumerable<EventRewardPacket>? packets) =>
        [.. (packets ?? []).Select(packet => new RewardAmount(rewards.GetByAlias(packet.reward), packet.amount?.ToIntRange() ?? new()))];
}
