using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>An event in which players compete: what it counts, for how many, and what it gives.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class TournamentEventConfig
{
    /// <summary>The name of the event, here and in the calendar.</summary>
    [JsonProperty] public string Id { get; init; } = "";

    /// <summary>What the event counts.</summary>
    [JsonProperty] public CompetitiveEventKind Collectable { get; init; }

    /// <summary>How many compete, the player included.</summary>
    [JsonProperty] public int ParticipantsCount { get; init; }

    /// <summary>The points that end a race. A league has no such target.</summary>
    [JsonProperty] public int PointsTarget { get; init; }

    /// <summary>The points for winning an easy level.</summary>
    [JsonProperty] public int EasyMultiplier { get; init; }

    /// <summary>The points for winning a hard level.</summary>
    [JsonProperty] public int HardMultiplier { get; init; }

    /// <summary>The prizes of each place, the winner's first.</summary>
    [JsonProperty] public IReadOnlyList<IReadOnlyList<EventRewardPacket>> Rewards { get; init; } = [];

    /// <summary>How often an opponent of each difficulty is drawn, by league.</summary>
    [JsonProperty] public IReadOnlyDictionary<int, DoubleListValue> OpponentWeights { get; init; } = new Dictionary<int, DoubleListValue>();

    public string Name => Id;
}
