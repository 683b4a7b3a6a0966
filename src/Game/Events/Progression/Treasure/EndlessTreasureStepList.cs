using System.Linq;
using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>The treasure that lies in a line. After its last lot it begins anew.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class EndlessTreasureStepList
{
    [JsonConstructor]
    EndlessTreasureStepList(IReadOnlyList<EndlessTreasureStepConfig> steps) => Steps = steps;

    public EndlessTreasureStepList(IEnumerable<OfferStoreConfigEntry>? entries)
        : this([.. (entries ?? []).Select(static entry => new EndlessTreasureStepConfig(entry))])
    {
    }

    [JsonProperty("steps")] public IReadOnlyList<EndlessTreasureStepConfig> Steps { get; }
}
