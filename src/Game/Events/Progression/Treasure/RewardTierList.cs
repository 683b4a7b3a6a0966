using System.Linq;
using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>The treasure that lies along a winding path. After its last lot it begins anew.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class RewardTierList
{
    [JsonConstructor]
    RewardTierList(IReadOnlyList<SnakeRewardConfig> descriptors) => Descriptors = descriptors;

    public RewardTierList(IEnumerable<OfferStoreConfigEntry>? entries)
        : this([.. (entries ?? []).Select(static entry => new SnakeRewardConfig(entry))])
    {
    }

    [JsonProperty("Descriptors")] public IReadOnlyList<SnakeRewardConfig> Descriptors { get; }
}
