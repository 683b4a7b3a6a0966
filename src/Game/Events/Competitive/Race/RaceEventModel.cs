using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>
/// What the player has reached in the race of the season, and in which league he races. Nothing of a race is forgotten before another
/// one takes its place. So a clock that was wrong for a while costs nothing and gives nothing twice, and a player who has come in gets
/// his prize, however late.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class RaceEventModel : BaseModel
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly RaceEventData _record = null!;

    readonly ReactiveValue<EventSeason<CalendarEventHandle>> _season = new();
    readonly ReactiveValue<bool> _isStarted = new();
    readonly SerialDisposable _isStartedSource = new();

    /// <summary>The season of the race; the empty season while there is none.</summary>
    public IReadOnlyReactiveValue<EventSeason<CalendarEventHandle>> Season => _season;

    /// <summary>The player has set off.</summary>
    public IReadOnlyReactiveValue<bool> IsStarted => _isStarted;

    public IReadOnlyReactiveValue<int> Points => _record.Points;
    public IReadOnlyReactiveValue<int> PendingPoints => _record.PendingPoints;
    public IReadOnlyReactiveValue<string> EventId => _record.EventId;
    public IReadOnlyReactiveValue<int> SeasonNumber => _record.SeasonNumber;
    public IReadOnlyReactiveValue<bool> IsPresented => _record.Presented;
    public IReadOnlyReactiveValue<bool> Finished => _record.Finished;
    public IReadOnlyReactiveValue<DateTime> StartTime => _record.StartTime;
    public IReadOnlyReactiveValue<DateTime> PointsTime => _record.PointsTime;
    public IReadOnlyReactiveValue<int> PlayerShownPoints => _record.PlayerShownPoints;

    /// <summary>The last race whose time ran out before the player came in.</summary>
    public IReadOnlyReactiveValue<RaceStanding?> RunOut => _record.RunOut;

    public RaceStanding Standing => new(EventId.Value, SeasonNumber.Value, StartTime.Value, Points.Value, PointsTime.Value);

    public bool HasPoints => Points.Value >= 1 || PendingPoints.Value > 0;

    static CompetitiveEventsSequence Races => AppServicesHost.GameConfig.Value?.RaceEventsConfig ?? new();

    CalendarEventsConfig Calendar => _databases.CalendarEventsConfig;

    static DateTime Now => CoreHub.Time.Now;

    /// <summary>True when the player has all points that he needs, though he may not have seen the last of them.</summary>
    bool HasReachedTarget
    {
        get
        {
            var target = Races.PointsTarget(EventId.Value);
            return target > 0 && Points.Value + PendingPoints.Value >= target;
        }
    }

    /// <summary>True when the player has come in, and nobody has told him yet what that brings.</summary>
    bool IsResultOpen => IsStarted.Value && !Finished.Value && HasReachedTarget;

    public void SetIsStartedSource(IObservable<bool> source) =>
        _isStartedSource.Disposable = source.Subscribe(isStarted => _isStarted.Value = isStarted);

    public void MarkStarted(DateTime now)
    {
        if (Season.Value.IsActive && !IsStarted.Value)
            _record.StartTime.Value = now;
    }

    /// <summary>Adds what a level has brought. After the player has come in nothing counts any more, or he would come in later.</summary>
    public void AddPendingPoints(int points, DateTime now, GenericOperationSource source)
    {
        if (points == 0 || Season.Value.IsEmpty || !IsStarted.Value || Finished.Value || HasReachedTarget)
            return;
        _record.PendingPoints.Value += points;
        _record.PointsTime.Value = now;
    }

    public void ApplyPendingPoints()
    {
        _record.Points.Value += PendingPoints.Value;
        _record.PendingPoints.Value = 0;
    }

    /// <summary>Ends the race for the player. Without any points he stays in his league.</summary>
    public void FinishSeason(bool won, GenericOperationSource source)
    {
        if (Finished.Value)
            return;
        if (HasPoints)
            SettleLeague(won);
        if (won)
            _record.MarkRewarded();
        _record.Finished.Value = true;
        RefreshSeason();
    }

    /// <summary>The player's streak after one more race.</summary>
    public int NextWinStreak(bool won)
    {
        var streak = _record.WinStreak.Value;
        var step = won ? 1 : -1;
        return streak * step < 0 ? step : streak + step;
    }

    void SettleLeague(bool won)
    {
        var races = Races;
        var streak = NextWinStreak(won);
        if (won && streak >= races.VictoriesToUpgrade)
        {
            if (_record.League.Value < races.MaxDifficulty)
                _record.League.Value++;
            streak = 0;
        }
        else if (!won && -streak >= races.FailuresToDowngrade)
        {
            if (_record.League.Value > races.MinDifficulty)
                _record.League.Value--;
            streak = 0;
        }
        _record.WinStreak.Value = streak;
    }

    /// <summary>Goes on with the race that is stored, or begins the one that runs now.</summary>
    public void RefreshSeason()
    {
        var stored = FindStoredSeason();
        var isRunning = stored.Start <= Now && !stored.HasEnded;
        if (!stored.IsEmpty && (isRunning || IsResultOpen))
        {
            if (IsRunOutRecorded)
                _record.RunOut.Value = null;   // the clock was wrong, and the race goes on
            _season.Value = stored;
            return;
        }
        var next = FindNewSeason();
        var hasRunOut = stored.HasEnded && IsStarted.Value && !Finished.Value && HasPoints;
        if (hasRunOut && !IsRunOutRecorded)
        {
            ApplyPendingPoints();
            _record.RunOut.Value = Standing;
        }
        if (!next.IsEmpty || stored.IsEmpty)
            BeginRecord(next);
        _season.Value = next;
    }

    void BeginRecord(EventSeason<CalendarEventHandle> season)
    {
        _record.EventId.Value = season.Config.Id;
        _record.SeasonNumber.Value = season.SeasonNumber;
        _record.Finished.Value = false;
        _record.StartTime.Value = default;
        _record.Presented.Value = false;
        _record.OpponentShownPoints.Clear();
        _record.PlayerShownPoints.Value = 0;
        _record.Points.Value = 0;
        _record.PendingPoints.Value = 0;
        _record.PointsTime.Value = default;
    }

    /// <summary>True when the present race is the one that was written down because its time ran out.</summary>
    bool IsRunOutRecorded => RunOut.Value is { } race && race.EventId == EventId.Value && race.SeasonNumber == SeasonNumber.Value;

    /// <summary>
    /// The player has seen how the race stood whose time ran out. He stays in his league, and the lanes of the next race are empty.
    /// </summary>
    public void MarkRunOutSeen()
    {
        _record.RunOut.Value = RunOut.Value! with { IsSeen = true };
        _record.PlayerShownPoints.Value = 0;
        _record.OpponentShownPoints.Clear();
    }

    EventSeason<CalendarEventHandle> FindNewSeason()
    {
        if (!Races.TryFindActiveEvent(
            Calendar.InitialSeasonsDate, Now, _progress.Current.Value, _record.League.Value, Calendar, out var race))
            return Empty();
        var season = SeasonOf(race, -1);
        return _record.IsRewarded(season) ? Empty() : season;
    }

    EventSeason<CalendarEventHandle> FindStoredSeason() => FindSeason(EventId.Value, SeasonNumber.Value);

    /// <summary>A race that the player has run in. The empty season when the configuration does not know it any more.</summary>
    public EventSeason<CalendarEventHandle> FindSeason(string eventId, int number)
    {
        if (string.IsNullOrEmpty(eventId) || number is < 0 or > EventSeason.LastNumber)
            return Empty();
        return Races.TryGetEventHandle(eventId, _record.League.Value, Calendar, out var race) ? SeasonOf(race, number) : Empty();
    }

    EventSeason<CalendarEventHandle> SeasonOf(CalendarEventHandle race, int number) =>
        EventSeason.FromCalendar(race, static () => Now, Calendar.InitialSeasonsDate, race.Config!, number);

    EventSeason<CalendarEventHandle> Empty() =>
        EventSeason.Empty(default(CalendarEventHandle), static () => Now, Calendar.InitialSeasonsDate);

    public void SetPresented(bool value) => _record.Presented.Value = value;

    public void SetPlayerShownPoints(int value) => _record.PlayerShownPoints.Value = value;

    public int GetOpponentShownPoints(string name) => _record.OpponentShownPoints.TryGetValue(name, out var points) ? points : 0;

    public void SetOpponentShownPoints(string name, int value) => _record.OpponentShownPoints[name] = value;

    protected override void OnStart()
    {
        SetIsStartedSource(_record.StartTime.Select(static start => start != default));
        RefreshSeason();
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => ChangeEvent.Invoke());
    }

    protected override void OnRefresh() => RefreshSeason();

    protected override void OnEndReplaceData() => RefreshSeason();

    protected override void OnReset()
    {
        _record.EventId.Value = "";
        _record.SeasonNumber.Value = -1;
        _record.Finished.Value = false;
        _record.StartTime.Value = default;
        _record.PointsTime.Value = default;
        _record.PlayerShownPoints.Value = 0;
        _record.OpponentShownPoints.Clear();
    }
}
