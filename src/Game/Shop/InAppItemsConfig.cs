using System.Linq;
using Game.Config;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>All products that are sold for money.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class InAppItemsConfig
{
    [JsonConstructor]
    InAppItemsConfig(IReadOnlyList<IAPRecord> records) => Records = records;

    public InAppItemsConfig(IEnumerable<InAppConfigPacket>? packets)
        : this([.. (packets ?? []).Select(static packet => new IAPRecord(packet))])
    {
    }

    [JsonProperty("records")] public IReadOnlyList<IAPRecord> Records { get; }
}
