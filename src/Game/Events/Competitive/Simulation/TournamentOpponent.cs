using Engine;
using Game.Config;
using Game.Level;

namespace Game.Events;

/// <summary>
/// Somebody who plays a few times a day and wins a part of his levels. What he is like comes from his seed, every day of his
/// from the seed and its number: so his score at any time is reckoned at once, however long nobody has looked.
/// </summary>
public sealed class TournamentOpponent(uint id, string name, uint seed, Sprite? avatar, TournamentBotProfile profile, EventBotProfile settings)
    : ISimulatedCompetitor, IDebugNameable
{
    const float EarlyShare = 0.4f;   // of the opponents begin together with the player
    const float HardShare = 0.1f;    // of them begin with a hard level; and of the levels that are won
    const int MinutesPerDay = 1440;
    const int LongestSearch = 3650;  // days

    readonly XorShiftRandom _random = new();
    OpponentTraits _traits;
    LevelResultSummary _easyResult, _hardResult;
    bool _isDebugMode;

    readonly record struct OpponentTraits(
        int SessionsPerDay, double SessionMinutes, double MinutesPerLevel, double VictoryChance, double Plates, double Likes, double Smiles, bool IsEarly, DifficultyEnum FirstLevel);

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
        _traits = new(profile.SessionsPerDay.Roll(_random).Value, profile.SessionDurationMinutes.Roll(_random).Value, profile.TimePerLevelMinutes.Roll(_random).Value,
            profile.VictoryChance.Roll(_random).Value, profile.TablesPerLevel.Roll(_random).Value, profile.LikesPerLevel.Roll(_random).Value,
            profile.SmilesPerLevel.Roll(_random).Value, _random.NextDouble() < EarlyShare, _random.NextDouble() < HardShare ? DifficultyEnum.Hard : DifficultyEnum.Easy);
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

    /// <summary>A session counts in full as soon as it has begun, so the score rises in steps.</summary>
    public CompetitorScore ScoreAt(TimeSpan elapsed)
    {
        var day = (int)MathF.Floor((float)elapsed.TotalDays);
        var minute = (float)elapsed.TotalMinutes - day * MinutesPerDay;
        var schedule = GetDay(day);
        var begun = schedule.FirstSession > minute ? 0 : (int)Math.Min(Math.Floor((minute - schedule.FirstSession) / schedule.Interval) + 1, _traits.SessionsPerDay);
        var played = Math.Min(_traits.SessionMinutes * ((double)day * _traits.SessionsPerDay + begun), Math.Truncate(elapsed.TotalMinutes));
        var victories = Math.Floor(_traits.VictoryChance * Math.Floor(played / _traits.MinutesPerLevel));
        var hardVictories = MathF.Floor((float)victories * HardShare);
        var points = EasyPoints * (victories - hardVictories) + HardPoints * hardVictories + HeadStart();
        return new((int)points, begun > 0 ? SessionStart(day, begun - 1) : day == 0 ? TimeSpan.Zero : SessionStart(day - 1, _traits.SessionsPerDay - 1));
    }

    int HeadStart() => !_traits.IsEarly ? 0 : Math.Min((int)(_traits.FirstLevel == DifficultyEnum.Hard ? HardPoints : EasyPoints), settings.HeadStartCap);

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

    /// <summary>Begins where he should be there by his average, and looks from session to session for when he really is.</summary>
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

    double PointsFor(in LevelResultSummary level) => CompetitivePointsRule.GetPoints(level, settings.Collectable, settings.EasyMultiplier, settings.HardMultiplier);

    static TimeSpan FromMinutes(double minutes) => TimeSpan.FromMilliseconds((long)Math.Round(minutes * 60_000, MidpointRounding.AwayFromZero));
}
