using Engine;
using SVCore;

namespace Game.Models;

/// <summary>
/// Counts periods that go on while the game is closed, such as the half hour after which a life comes back.
/// It never reports them by itself: <see cref="TakeElapsedPeriods"/> asks how many have passed.
/// </summary>
[ModelPhase(ModelPhase.BeforeEngineStart)]
public sealed class TimeTrackerModel : BaseModel
{
    public const long MinuteSeconds = 60;
    public const long HourSeconds = 60 * MinuteSeconds;
    public const long DaySeconds = 24 * HourSeconds;
    public const long WeekSeconds = 7 * DaySeconds;
    public const long MonthSeconds = 31 * DaySeconds;

    [InjectMark] readonly TimeTrackerData _record = null!;

    long _nowSeconds;
    long _frameOfNow = -1;

    /// <summary>Seconds since the year 1, the same during a whole frame.</summary>
    public long NowSeconds
    {
        get
        {
            if (_frameOfNow != Time.FrameCount)
            {
                _nowSeconds = CoreHub.Time.Now.Ticks / TimeSpan.TicksPerSecond;
                _frameOfNow = Time.FrameCount;
            }
            return _nowSeconds;
        }
    }

    public void Restart(string key) => SetStart(key, NowSeconds);

    public void SetStart(string key, long seconds)
    {
        if (!_record.Entries.TryGetValue(key, out var start) || start != seconds)
            _record.Entries[key] = seconds;
    }

    public bool Contains(string key) => _record.Entries.ContainsKey(key);

    /// <summary>Seconds until the present period ends; 0 for a key that was never started.</summary>
    public long SecondsToNext(string key, long period) => Contains(key) ? Math.Max(0, StartOf(key) + period - NowSeconds) : 0;

    /// <summary>How many whole periods have passed since the last call. What remains of a period counts for the next call.</summary>
    public int TakeElapsedPeriods(string key, long period)
    {
        var start = StartOf(key);
        var count = period == 0 ? 0 : (NowSeconds - start) / period;
        SetStart(key, start + count * period);
        return (int)count;
    }

    /// <summary>When the present period began. A start in the future was set while the clock was wrong, and counts as now.</summary>
    long StartOf(string key) => _record.Entries.TryGetValue(key, out var start) ? Math.Min(start, NowSeconds) : NowSeconds;
}
