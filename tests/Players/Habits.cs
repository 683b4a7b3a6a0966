namespace Players;

/// <summary>How somebody plays. All times are seconds of the game.</summary>
/// <param name="Pace">Between two taps, on average.</param>
/// <param name="Look">Until something new is noticed.</param>
/// <param name="Slips">Share of taps that go to the wrong machine or table.</param>
/// <param name="Lapses">How often in a second the eyes are elsewhere for <see cref="LapseLength"/>.</param>
/// <param name="CoinsALevel">What a level has brought him for better equipment, with presents and what events pay.</param>
/// <param name="LevelsLate">How many levels later than he could he has it.</param>
/// <param name="Streak">How many levels he has usually won in a row. That many bring sweets to the next one.</param>
/// <param name="ServesNobody">
/// He gives guests a table, takes their money and cleans, but brings nobody anything. No level may be won so.
/// </param>
sealed record Habits(double Pace, double Look, double Slips, double Lapses, int CoinsALevel, int LevelsLate, int Streak,
    bool ServesNobody = false)
{
    public const double LapseLength = 2;

    public static readonly IReadOnlyDictionary<string, Habits> All = new Dictionary<string, Habits>
    {
        ["perfect"] = new(Pace: 0.3, Look: 0, Slips: 0, Lapses: 0, CoinsALevel: 150, LevelsLate: 1, Streak: 3),
        ["good"] = new(Pace: 0.65, Look: 0.8, Slips: 0.01, Lapses: 0.03, CoinsALevel: 150, LevelsLate: 1, Streak: 3),
        ["average"] = new(Pace: 0.95, Look: 1.1, Slips: 0.02, Lapses: 0.05, CoinsALevel: 130, LevelsLate: 1, Streak: 3),
        ["slow"] = new(Pace: 1.4, Look: 1.65, Slips: 0.02, Lapses: 0.05, CoinsALevel: 115, LevelsLate: 1, Streak: 2),
        ["slower"] = new(Pace: 1.9, Look: 2.2, Slips: 0.02, Lapses: 0.05, CoinsALevel: 100, LevelsLate: 1, Streak: 1),
        ["unhurried"] = new(Pace: 2.7, Look: 2.4, Slips: 0.02, Lapses: 0.06, CoinsALevel: 100, LevelsLate: 1, Streak: 1),
        ["hasty"] = new(Pace: 0.8, Look: 1.1, Slips: 0.06, Lapses: 0.06, CoinsALevel: 100, LevelsLate: 4, Streak: 1),
        ["lazy"] = new(Pace: 0.65, Look: 0.8, Slips: 0, Lapses: 0, CoinsALevel: 150, LevelsLate: 1, Streak: 0, ServesNobody: true),
    };
}
