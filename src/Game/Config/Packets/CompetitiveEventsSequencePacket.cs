using Game.Events;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>Events in which the player competes, either leagues or races.</summary>
public sealed class CompetitiveEventsSequencePacket
{
    public int victoriesToUpgrade;
    public int failuresToDowngrade;
    public CompetitiveEventPacket[]? events;
}

public sealed class CompetitiveEventPacket
{
    public string? id;

    [JsonConverter(typeof(IntEnumConverter))]
    public CompetitiveEventCurrency currency;
    public TournamentConfigPacket? tournament;

    /// <summary>The rewards of each place, beginning with the winner.</summary>
    public List<List<EventRewardPacket>>? rewards;
}

public sealed class TournamentConfigPacket
{
    [JsonConverter(typeof(IntEnumConverter))]
    public CompetitiveEventKind collectable;
    public int participantsCount;
    public int pointsTarget;
    public int easyMultiplier;
    public int hardMultiplier;
    public TournamentLevelPacket[]? levels;
}

/// <summary>Who the opponents are in one league.</summary>
public sealed class TournamentLevelPacket
{
    public int difficulty;
    public double[]? opponentWeights;
}
