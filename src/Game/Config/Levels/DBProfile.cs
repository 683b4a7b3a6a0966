using Newtonsoft.Json;

namespace Game.Config;

/// <summary>The levels, and who the guests of each restaurant are.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class DBProfile
{
    /// <summary>The kinds of guests, by the ids of the restaurants.</summary>
    [JsonProperty("ClientTraitJDB")]
    public Dictionary<string, ClientTraitJDB> ClientTraitsByRestaurant { get; set; } = [];

    [JsonProperty("LevelsJDB")]
    public LevelsJDB LevelsJDB { get; set; } = new();
}
