using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Background;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>
/// What the player has reached in the race of the season, and in which league he races. Nothing of a race is forgotten before another one
/// takes its place: a clock that was wrong for a while costs nothing and gives nothing twice, and who has come in gets his prize, however late.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class RaceEventModel : BaseModel
{
    readonly ReactiveValue<EventSeason<CalendarEventHandle>> _season = new();
    readonly ReactiveValue<bool> _isStarted = new();
    readonly SerialDisposable _isStartedSource = new();
    RaceEventData _record = null!;

    /// <summary>The empty season while there is no race.</summary>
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

    /// <summary>The last race whose time ran out on the way.</summary>
    public IReadOnlyReactiveValue<RaceStanding?> RunOut => _record.RunOut;

    public RaceStanding Standing => new(EventId.Value, SeasonNumber.Value, StartTime.Value, Points.Value, PointsTime.Value);

    public bool HasPoints => Points.Value >= 1 || PendingPoints.Value > 0;

    static CompetitiveEventsSequence Races => AppServicesHost.GameConfig.Value?.RaceEventsConfig ?? new();

    static CalendarEventsConfig Calendar => CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig;

    static DateTime Now => CoreHub.Time.Now;

    /// <summary>The player has all points that he needs, though he may not have seen the last of them.</summary>
    bool HasReachedTarget => Races.PointsTarget(EventId.Value) is > 0 and var target && Points.Value + PendingPoints.Value >= target;

    /// <summary>He has come in, and nobody has told him yet what that brings.</summary>
    bool IsResultOpen => IsStarted.Value && !Finished.Value && HasReachedTarget;

    public void SetIsStartedSource(IObservable<bool> source) => _isStartedSource.Disposable = source.Subscribe(isStarted => _isStarted.Value = isStarted);

    public void MarkStarted(DateTime now)
    {
        if (Season.Value.IsActive && !IsStarted.Value)
            _record.StartTime.Value = now;
    }

    /// <summary>Whoever has come in cannot come in later by winning on.</summary>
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

    /// <summary>The race is over for the player. Who never scored stays in his league.</summary>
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

    /// <summary>After one more race.</summary>
    public int NextWinStreak(bool won)
    {
        var (streak, step) = (_record.WinStreak.Value, won ? 1 : -1);
        return streak * step < 0 ? step : streak + step;
    }

    void SettleLeague(bool won)
    {
        var (races, streak) = (Races, NextWinStreak(won));
        if (won ? streak >= races.VictoriesToUpgrade : -streak >= races.FailuresToDowngrade)
        {
            var league = _record.League.Value;
            if (won ? league < races.MaxDifficulty : league > races.MinDifficulty)
                _record.League.Value = league + (won ? 1 : -1);
            streak = 0;
        }
        _record.WinStreak.Value = streak;
    }

    /// <summary>Goes on with the race that is stored, or begins the one that runs now.</summary>
    public void RefreshSeason()
    {
        var stored = FindStoredSeason();
        if (!stored.IsEmpty && (IsResultOpen || (stored.Start <= Now && !stored.HasEnded)))
        {
            if (IsRunOutRecorded)
                _record.RunOut.Value = null;   // the clock was wrong, and the race goes on
            _season.Value = stored;
            return;
        }
        var next = FindNewSeason();
        if (stored is { IsEmpty: false, HasEnded: true } && IsStarted.Value && !Finished.Value && HasPoints && !IsRunOutRecorded)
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
        (_record.EventId.Value, _record.SeasonNumber.Value) = (season.Config.Id, season.SeasonNumber);
        (_record.Finished.Value, _record.StartTime.Value, _record.Presented.Value) = (false, default, false);
        _record.OpponentShownPoints.Clear();
        (_record.PlayerShownPoints.Value, _record.Points.Value, _record.PendingPoints.Value, _record.PointsTime.Value) = (0, 0, 0, default);
    }

    /// <summary>No other race has come since.</summary>
    bool IsRunOutRecorded => RunOut.Value is { } race && race.EventId == EventId.Value && race.SeasonNumber == SeasonNumber.Value;

    /// <summary>The player knows it, and stays in his league. The lanes of the next race are empty.</summary>
    public void MarkRunOutSeen()
    {
        _record.RunOut.Value = RunOut.Value! with { IsSeen = true };
        _record.PlayerShownPoints.Value = 0;
        _record.OpponentShownPoints.Clear();
    }

    EventSeason<CalendarEventHandle> FindNewSeason() =>
        Races.TryFindActiveEvent(Calendar.InitialSeasonsDate, Now, CoreHub.Models.Get<ProgressModel>().Current.Value, _record.League.Value, Calendar, out var race)
            && SeasonOf(race, -1) is var season && !_record.IsRewarded(season) ? season : Empty();

    EventSeason<CalendarEventHandle> FindStoredSeason() => FindSeason(EventId.Value, SeasonNumber.Value);

    /// <summary>The empty one when nobody knows that race any more.</summary>
    public EventSeason<CalendarEventHandle> FindSeason(string eventId, int number) =>
        !string.IsNullOrEmpty(eventId) && number is >= 0 and <= EventSeason.LastNumber && Races.TryGetEventHandle(eventId, _record.League.Value, Calendar, out var race)
            ? SeasonOf(race, number) : Empty();

    static EventSeason<CalendarEventHandle> SeasonOf(CalendarEventHandle race, int number) =>
        EventSeason.FromCalendar(race, static () => Now, Calendar.InitialSeasonsDate, race.Config!, number);

    static EventSeason<CalendarEventHandle> Empty() => EventSeason.Empty(default(CalendarEventHandle), static () => Now, Calendar.InitialSeasonsDate);

    public void SetPresented(bool value) => _record.Presented.Value = value;

    public void SetPlayerShownPoints(int value) => _record.PlayerShownPoints.Value = value;

    public int GetOpponentShownPoints(string name) => _record.OpponentShownPoints.TryGetValue(name, out var points) ? points : 0;

    public int SetOpponentShownPoints(string name, int value) => _record.OpponentShownPoints[name] = value;

    protected override void OnStart()
    {
        _record = CoreHub.ContextManager.Get<StorageContext>().Get<RaceEventData>();
        SetIsStartedSource(_record.StartTime.Select(static start => start != default));
        RefreshSeason();
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => ChangeEvent.Invoke());
    }

    protected override void OnRefresh() => RefreshSeason();

    protected override void OnEndReplaceData() => RefreshSeason();

    protected override void OnReset()
    {
        (_record.EventId.Value, _record.SeasonNumber.Value, _record.Finished.Value) = ("", -1, false);
        (_record.StartTime.Value, _record.PointsTime.Value, _record.PlayerShownPoints.Value) = (default, default, 0);
        _record.OpponentShownPoints.Clear();
    }
}
