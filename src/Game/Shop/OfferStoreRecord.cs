using System.Linq;
using Game.Config;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>The lots of the shop, in the order in which they are shown.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class OfferStoreRecord
{
    [JsonConstructor]
    OfferStoreRecord(IReadOnlyList<OfferLot> lots) => Lots = lots;

    public OfferStoreRecord(IEnumerable<OfferStoreConfigPacket>? packets)
        : this([.. (packets ?? []).Select(static packet => new OfferLot(packet))])
    {
    }

    [JsonProperty("lots")] public IReadOnlyList<OfferLot> Lots { get; }
}
