namespace Game.Events;

/// <summary>Everything that a simulated season depends on besides the player's seed. The same settings give the same season.</summary>
public sealed class EventBotProfile
{
    /// <summary>The id of the event.</summary>
    public string Name { get; init; } = "";

    public int SeasonNumber { get; init; }

    /// <summary>How many compete, the player included.</summary>
    public int ParticipantsCount { get; init; }

    /// <summary>The points that end a race; -1 when no points do.</summary>
    public int PointsTarget { get; init; } = -1;

    /// <summary>The most points that opponents who began early have when the player sets off.</summary>
    public int HeadStartCap { get; init; }

    public CompetitiveEventKind Collectable { get; init; }

    /// <summary>How long the season lasts after the player has set off: a second at least.</summary>
    public TimeSpan Duration { get; init => field = value > TimeSpan.Zero ? value : TimeSpan.FromSeconds(1); } = TimeSpan.FromSeconds(1);

    /// <summary>How many places of a race win something. It is over when all of them are taken. -1 when places do not end it.</summary>
    public int PrizePlaces { get; init; } = -1;

    public int EasyMultiplier { get; init; }

    public int HardMultiplier { get; init; }

    /// <summary>How often an opponent of each difficulty is drawn.</summary>
    public IReadOnlyList<double> OpponentWeights { get; init; } = [];

    /// <summary>Opponents are only drawn from profiles whose id contains this.</summary>
    public string BotNameFilter { get; init; } = "";
}
