using Newtonsoft.Json;

namespace Game.Events;

/// <summary>A set of events of one kind, leagues or races. One of them runs at a time.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class CompetitiveEventsSequence
{
    /// <summary>So many won seasons in a row lead one league up.</summary>
    [JsonProperty] public int VictoriesToUpgrade { get; init; }

    /// <summary>So many lost ones lead one down.</summary>
    [JsonProperty] public int FailuresToDowngrade { get; init; }

    /// <summary>By id, in the order in which they are asked whether they run.</summary>
    [JsonProperty] public IReadOnlyDictionary<string, TournamentEventConfig> Events { get; init; } = new Dictionary<string, TournamentEventConfig>();
}
