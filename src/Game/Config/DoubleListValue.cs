using Newtonsoft.Json;

namespace Game.Config;

/// <summary>A list of numbers that stands in a dictionary: how often an opponent of each difficulty is drawn in one league.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class DoubleListValue
{
    [JsonConstructor]
    public DoubleListValue(IReadOnlyList<double> values) => Values = values;

    [JsonProperty("ow")] public IReadOnlyList<double> Values { get; }
}
