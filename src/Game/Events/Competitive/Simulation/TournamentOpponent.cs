using Engine;
using Game.Config;
using Game.Level;

namespace Game.Events;

/// <summary>
/// An opponent who plays a few times a day and wins a part of his levels. His habits follow from his seed, and each of his days from
/// the seed and the day's number. So his score at any time can be reckoned at once, however long nobody has looked.
/// </summary>
public sealed class TournamentOpponent(
    uint id, string name, uint seed, Sprite? avatar, TournamentBotProfile profile, EventBotProfile settings)
    : ISimulatedCompetitor, IDebugNameable
{
    const float EarlyShare = 0.4f;   // of the opponents are already playing when the player sets off
    const float HardShare = 0.1f;    // of the levels that an opponent wins are hard
    const int MinutesPerDay = 1440;
    const int LongestSearch = 3650;  // days

    readonly XorShiftRandom _random = new();
    OpponentTraits _traits;
    LevelResultSummary _easyResult, _hardResult;
    bool _isDebugMode;

    readonly record struct OpponentTraits(int SessionsPerDay, double SessionMinutes, double MinutesPerLevel, double VictoryChance,
        double Plates, double Likes, double Smiles, bool IsEarly, DifficultyEnum FirstLevel);

    /// <param name="FirstSession">Minutes after the day has begun.</param>
    /// <param name="Interval">Minutes from the start of one session to that of the next.</param>
    readonly record struct Day(double FirstSession, double Interval);

    public uint Id { get; } = id;

    public string Name => _isDebugMode ? $"{profile.Id}_{Id}" : name;

    public Sprite? Avatar { get; } = avatar;

    public CompetitorScore Score { get; private set; }

    public TimeSpan FinishTime { get; private set; } = TimeSpan.MaxValue;

    double EasyPoints => PointsFor(_easyResult);

    double HardPoints => PointsFor(_hardResult);

    public void SetDebugMode(bool isOn) => _isDebugMode = isOn;

    public void Initialize()
    {
        _random.Reseed(seed);
        // In another order, these draws would make other opponents out of the same seeds.
        _traits = new(
            SessionsPerDay: profile.SessionsPerDay.Roll(_random).Value,
            SessionMinutes: profile.SessionDurationMinutes.Roll(_random).Value,
            MinutesPerLevel: profile.TimePerLevelMinutes.Roll(_random).Value,
            VictoryChance: profile.VictoryChance.Roll(_random).Value,
            Plates: profile.TablesPerLevel.Roll(_random).Value,
            Likes: profile.LikesPerLevel.Roll(_random).Value,
            Smiles: profile.SmilesPerLevel.Roll(_random).Value,
            IsEarly: _random.NextDouble() < EarlyShare,
            FirstLevel: _random.NextDouble() < HardShare ? DifficultyEnum.Hard : DifficultyEnum.Easy);
        _easyResult = new(DifficultyEnum.Easy, _traits.Plates, _traits.Likes, _traits.Smiles);
        _hardResult = _easyResult with { Difficulty = DifficultyEnum.Hard };
        FinishTime = FindFinishTime(settings.PointsTarget);
    }

    public void Update(TimeSpan elapsed)
    {
        var score = elapsed < FinishTime ? ScoreAt(elapsed) : default;
        var hasFinished = elapsed >= FinishTime || settings.PointsTarget > 0 && score.Points >= settings.PointsTarget;
        Score = hasFinished ? new(settings.PointsTarget, FinishTime) : score;
    }

    /// <summary>
    /// The score at a time after the player set off. A session counts in full as soon as it has begun, so the score rises in steps.
    /// </summary>
    public CompetitorScore ScoreAt(TimeSpan elapsed)
    {
        var day = (int)MathF.Floor((float)elapsed.TotalDays);
        var minute = (float)elapsed.TotalMinutes - day * MinutesPerDay;
        var schedule = GetDay(day);
        var begun = SessionsBegun(schedule, minute);
        var played = Math.Min(_traits.SessionMinutes * ((double)day * _traits.SessionsPerDay + begun), Math.Truncate(elapsed.TotalMinutes));
        var victories = Math.Floor(_traits.VictoryChance * Math.Floor(played / _traits.MinutesPerLevel));
        var hardVictories = MathF.Floor((float)victories * HardShare);
        var points = EasyPoints * (victories - hardVictories) + HardPoints * hardVictories + HeadStart();
        return new((int)points, LastSessionStart(day, begun));
    }

    int SessionsBegun(Day schedule, float minute)
    {
        if (schedule.FirstSession > minute)
            return 0;
        return (int)Math.Min(Math.Floor((minute - schedule.FirstSession) / schedule.Interval) + 1, _traits.SessionsPerDay);
    }

    /// <param name="begun">The sessions that have begun on that day. Without any the last one was on the day before.</param>
    TimeSpan LastSessionStart(int day, int begun)
    {
        if (begun > 0)
            return SessionStart(day, begun - 1);
        return day == 0 ? TimeSpan.Zero : SessionStart(day - 1, _traits.SessionsPerDay - 1);
    }

    /// <summary>The points that he has when the player sets off.</summary>
    int HeadStart()
    {
        if (!_traits.IsEarly)
            return 0;
        var points = _traits.FirstLevel == DifficultyEnum.Hard ? HardPoints : EasyPoints;
        return Math.Min((int)points, settings.HeadStartCap);
    }

    Day GetDay(int day)
    {
        _random.Reseed(unchecked(seed * (uint)(day + 1)));
        var interval = Math.Max(1, profile.SessionIntervalMinutes.Roll(_random).Value);
        var first = _random.NextDouble(0, MinutesPerDay - interval * (_traits.SessionsPerDay - 1));
        return new(_traits.IsEarly && day == 0 ? 0 : first, interval);
    }

    TimeSpan SessionStart(int day, int session)
    {
        var schedule = GetDay(day);
        return TimeSpan.FromDays(day) + FromMinutes(schedule.Interval * session + schedule.FirstSession);
    }

    /// <summary>
    /// When he reaches the target. The search begins where he should be there on average, and goes from session to session until it
    /// finds where he really is.
    /// </summary>
    TimeSpan FindFinishTime(int target)
    {
        if (target <= 0)
            return TimeSpan.MaxValue;
        var victories = _traits.SessionMinutes * _traits.VictoryChance / _traits.MinutesPerLevel;   // in a session
        var perSession = victories * HardShare * HardPoints + (victories - victories * HardShare) * EasyPoints;
        var need = target - settings.HeadStartCap;
        if (_traits.IsEarly && perSession >= need)
            return FromMinutes(_traits.SessionMinutes * (need - 1) / perSession);
        var days = need / (perSession * _traits.SessionsPerDay);
        if (!(days < LongestSearch))
            return TimeSpan.MaxValue;   // he hardly ever wins anything, if at all
        var time = FromMinutes(days * MinutesPerDay);
        var estimate = ScoreAt(time);
        var isForward = estimate.Points < target;
        do
        {
            var day = (int)Math.Floor(time.TotalDays);
            var interval = FromMinutes(GetDay(day).Interval);
            time += isForward ? interval : -interval;
            var nextDay = (int)Math.Floor(time.TotalDays);
            if (nextDay != day)
                time = TimeSpan.FromDays(nextDay) + (isForward ? TimeSpan.FromMinutes(1) : new TimeSpan(23, 59, 0));
            var score = ScoreAt(time);
            if (isForward != score.Points >= target)
                continue;
            var finish = isForward ? score.Time : estimate.Time;
            return finish > settings.Duration ? TimeSpan.MaxValue : finish;
        }
        while (time > TimeSpan.Zero && (!isForward || time < settings.Duration));
        return TimeSpan.MaxValue;
    }

    double PointsFor(in LevelResultSummary level) =>
        CompetitivePointsRule.GetPoints(level, settings.Collectable, settings.EasyMultiplier, settings.HardMultiplier);

    static TimeSpan FromMinutes(double minutes) =>
        TimeSpan.FromMilliseconds((long)Math.Round(minutes * 60_000, MidpointRounding.AwayFromZero));
}
