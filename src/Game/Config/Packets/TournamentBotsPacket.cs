namespace Game.Config;

/// <summary>How the opponents play.</summary>
public sealed class TournamentBotsPacket
{
    public TournamentTraitPacket[]? traits;
}

public sealed class TournamentTraitPacket
{
    public int difficulty;
    public string? id;
    public RangeInt? sessionsPerDay;
    public RangeDouble? sessionDurationMinutes;
    public RangeDouble? sessionIntervalMinutes;
    public RangeDouble? timePerLevelMinutes;
    public RangeDouble? tablesPerLevel;
    public RangeDouble? likesPerLevel;
    public RangeDouble? smilesPerLevel;
    public RangeDouble? victoryChance;
}
