namespace Players;

/// <summary>How somebody plays. All times are seconds of the game.</summary>
/// <param name="Pace">Between two taps, on average.</param>
/// <param name="Look">Until something new is noticed.</param>
/// <param name="Slips">Share of taps that go to the wrong machine or table.</param>
/// <param name="Lapses">How often in a second the eyes are elsewhere for <see cref="LapseLength"/>.</param>
/// <param name="LevelsLate">How many levels after it can be had better equipment is bought.</param>
sealed record Habits(double Pace, double Look, double Slips, double Lapses, int LevelsLate)
{
    public const double LapseLength = 2;

    public static readonly IReadOnlyDictionary<string, Habits> All = new Dictionary<string, Habits>
    {
        ["good"] = new(Pace: 0.9, Look: 0.8, Slips: 0.01, Lapses: 0.03, LevelsLate: 0),
        ["average"] = new(Pace: 1.3, Look: 1.1, Slips: 0.02, Lapses: 0.05, LevelsLate: 3),
        ["hasty"] = new(Pace: 1.1, Look: 1.1, Slips: 0.06, Lapses: 0.06, LevelsLate: 5),
    };
}
