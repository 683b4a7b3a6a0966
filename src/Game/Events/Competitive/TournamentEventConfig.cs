using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>One event of a set: what it counts, for how many, and what it gives.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class TournamentEventConfig
{
    /// <summary>Also the name by which the calendar knows it.</summary>
    [JsonProperty] public string Id { get; init; } = "";
    [JsonProperty] public CompetitiveEventKind Collectable { get; init; }

    /// <summary>The player included.</summary>
    [JsonProperty] public int ParticipantsCount { get; init; }

    /// <summary>What ends a race; a league does not use it.</summary>
    [JsonProperty] public int PointsTarget { get; init; }
    [JsonProperty] public int EasyMultiplier { get; init; }
    [JsonProperty] public int HardMultiplier { get; init; }

    /// <summary>One list for each place, the first one first.</summary>
    [JsonProperty] public IReadOnlyList<IReadOnlyList<EventRewardPacket>> Rewards { get; init; } = [];

    /// <summary>By league: how often an opponent of each difficulty is drawn.</summary>
    [JsonProperty] public IReadOnlyDictionary<int, DoubleListValue> OpponentWeights { get; init; } = new Dictionary<int, DoubleListValue>();

    public string Name => Id;
}
