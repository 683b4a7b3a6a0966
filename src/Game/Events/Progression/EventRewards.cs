using Game.Config;
using Game.Progression;
using Varnholt.Tools;

namespace Game.Events;

static class EventRewards
{
    /// <summary>Finds the rewards that the tables of events call by name. Unknown ones are left out.</summary>
    public static RewardAmount[] Resolve(this RewardsDB rewards, IEnumerable<EventRewardPacket>? packets)
    {
        var found = new List<RewardAmount>();
        foreach (var packet in packets ?? [])
        {
            if (rewards.GetByAlias(packet.reward) is { } reward)
                found.Add(new(reward, packet.amount?.ToIntRange() ?? new()));
            else
                Prod.LogError($"The tables of events promise \"{packet.reward}\", which is no reward.");
        }
        return [.. found];
    }
}
