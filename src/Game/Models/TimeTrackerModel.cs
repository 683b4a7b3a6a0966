using Engine;
using SVCore;

namespace Game.Models;

/// <summary>
/// Counts periods that go on while the game is closed, such as those after which a life comes back. Nothing happens by itself:
/// whoever wants the periods takes them.
/// </summary>
[ModelPhase(ModelPhase.BeforeEngineStart)]
public sealed class TimeTrackerModel : BaseModel
{
    public const long MinuteSeconds = 60;
    public const long HourSeconds = 60 * MinuteSeconds;
    public const long DaySeconds = 24 * HourSeconds;
    public const long WeekSeconds = 7 * DaySeconds;
    public const long MonthSeconds = 31 * DaySeconds;

    TimeTrackerData _record = null!;
    long _nowSeconds, _frameOfNow = -1;

    /// <summary>Since the year 1. It stands still within a frame.</summary>
    public long NowSeconds
    {
        get
        {
            if (_frameOfNow != Time.FrameCount)
                (_nowSeconds, _frameOfNow) = (CoreHub.Time.Now.Ticks / TimeSpan.TicksPerSecond, Time.FrameCount);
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

    /// <summary>0 for a key that was never started.</summary>
    public long SecondsToNext(string key, long period) => Contains(key) ? Math.Max(0, StartOf(key) + period - NowSeconds) : 0;

    /// <summary>How many periods have passed since they were last taken. What has begun of the next one still counts for it.</summary>
    public int TakeElapsedPeriods(string key, long period)
    {
        var start = StartOf(key);
        var count = period == 0 ? 0 : (NowSeconds - start) / period;
        SetStart(key, start + count * period);
        return (int)count;
    }

    protected override void OnStart() => _record = CoreHub.ContextManager.Get<StorageContext>().Get<TimeTrackerData>();

    /// <summary>A start that lies ahead comes from a clock that was wrong, and would hold up everything until then.</summary>
    long StartOf(string key) => _record.Entries.TryGetValue(key, out var start) ? Math.Min(start, NowSeconds) : NowSeconds;
}
