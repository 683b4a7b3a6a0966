using Game.Models;

namespace Game.Events;

/// <summary>How often, how long and how well an opponent plays.</summary>
public sealed class TournamentBotProfile
{
    public string Id { get; init; } = "";
    public IntRange SessionsPerDay { get; init; } = new();
    public DoubleRange SessionDurationMinutes { get; init; } = new();
    public DoubleRange SessionIntervalMinutes { get; init; } = new();
    public DoubleRange TimePerLevelMinutes { get; init; } = new();
    public DoubleRange TablesPerLevel { get; init; } = new();
    public DoubleRange LikesPerLevel { get; init; } = new();
    public DoubleRange SmilesPerLevel { get; init; } = new();
    public DoubleRange VictoryChance { get; init; } = new();
}
