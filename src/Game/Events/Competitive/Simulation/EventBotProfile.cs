namespace Game.Events;

/// <summary>Everything that a simulated season depends on besides the player's seed. The same settings give the same season.</summary>
public sealed class EventBotProfile
{
    /// <summary>The id of the event.</summary>
    public string Name { get; init; } = "";

    public int SeasonNumber { get; init; }

    /// <summary>The player included.</summary>
    public int ParticipantsCount { get; init; }

    /// <summary>What ends a race; -1 when nothing does.</summary>
    public int PointsTarget { get; init; } = -1;

    /// <summary>So many points at most have those who began early when the player sets off.</summary>
    public int HeadStartCap { get; init; }

    public CompetitiveEventKind Collectable { get; init; }

    /// <summary>From when the player set off. It is never nothing.</summary>
    public TimeSpan Duration { get; init => field = value > TimeSpan.Zero ? value : TimeSpan.FromSeconds(1); } = TimeSpan.FromSeconds(1);

    /// <summary>When so many have reached the target, a race is over; -1 when it is not for the places.</summary>
    public int PrizePlaces { get; init; } = -1;

    public int EasyMultiplier { get; init; }

    public int HardMultiplier { get; init; }

    /// <summary>How often an opponent of each difficulty is drawn.</summary>
    public IReadOnlyList<double> OpponentWeights { get; init; } = [];

    /// <summary>Only profiles of opponents whose id contains this.</summary>
    public string BotNameFilter { get; init; } = "";
}
