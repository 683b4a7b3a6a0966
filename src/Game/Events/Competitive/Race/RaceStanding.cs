using Newtonsoft.Json;

namespace Game.Events;

/// <summary>How far the player has come in one race.</summary>
/// <param name="StartTime">When the player set off.</param>
/// <param name="PointsTime">When his points last changed.</param>
/// <param name="IsSeen">The player knows how the race ended.</param>
public sealed record RaceStanding(
    [property: JsonProperty("id")] string EventId,
    [property: JsonProperty("cs")] int SeasonNumber,
    [property: JsonProperty("st")] DateTime StartTime,
    [property: JsonProperty("p")] int Points,
    [property: JsonProperty("lu")] DateTime PointsTime,
    [property: JsonProperty("seen")] bool IsSeen = false);
