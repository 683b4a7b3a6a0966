using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>
/// The player's seasons in the league: his points, and which league he is in. A season that has ended stays his as long as it
/// holds points, so that he gets what he has won however late he comes back.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class BattleEventModel : BaseModel
{
    [InjectMark] readonly BattleEventData _record = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    static readonly CompetitiveEventsSequence _noEvents = new();

    readonly ReactiveValue<EventSeason<CalendarEventHandle>> _season = new();
    readonly ReactiveValue<bool> _isStarted = new();
    readonly ReactiveValue<BattleSkinType> _skinType = new();

    static CompetitiveEventsSequence Events => AppServicesHost.GameConfig.Value?.BattleEventsConfig ?? _noEvents;

    CalendarEventsConfig Calendar => _databases.CalendarEventsConfig;

    /// <summary>Seasons are counted from this day on.</summary>
    public DateTime Origin { get; } = new(2021, 6, 1);

    /// <summary>The player's season; the empty season when no league runs for him.</summary>
    public IReadOnlyReactiveValue<EventSeason<CalendarEventHandle>> Season => _season;

    /// <summary>The player takes part: his first points have been added.</summary>
    public IReadOnlyReactiveValue<bool> IsStarted => _isStarted;

    public IReadOnlyReactiveValue<BattleSkinType> SkinType => _skinType;

    /// <summary>The points that the player has seen being added.</summary>
    public IReadOnlyReactiveValue<int> Points => _record.Points;

    /// <summary>Points that were won in levels, and that the player has not seen being added.</summary>
    public IReadOnlyReactiveValue<int> PendingPoints => _record.PendingPoints;

    public IReadOnlyReactiveValue<string> EventId => _record.EventId;

    public IReadOnlyReactiveValue<int> SeasonNumber => _record.SeasonNumber;

    public IReadOnlyReactiveValue<DateTime> StartTime => _record.StartTime;

    /// <summary>When the player's points last changed.</summary>
    public IReadOnlyReactiveValue<DateTime> PointsTime => _record.PointsTime;

    /// <summary>The player has closed the rating of this season.</summary>
    public IReadOnlyReactiveValue<bool> IsPresented => _record.Presented;

    /// <summary>The points with which the player joined the season; -1 before that.</summary>
    public IReadOnlyReactiveValue<int> InitialPoints => _record.InitialPoints;

    /// <summary>The place at which the rating last showed the player, counted from 0; -1 when it has not.</summary>
    public IReadOnlyReactiveValue<int> ShownPlayerIndex => _record.ShownPlayerIndex;

    /// <summary>The league of the player. The higher it is, the stronger are his opponents.</summary>
    public IReadOnlyReactiveValue<int> League => _record.League;

    /// <summary>Seasons won in a row. Below 0: seasons lost in a row.</summary>
    public IReadOnlyReactiveValue<int> WinStreak => _record.WinStreak;

    /// <summary>The look of a season that has ended without a prize, as long as the player has not been told.</summary>
    public IReadOnlyReactiveValue<BattleSkinType?> LostSeason => _record.LostSeason;

    public void SetLostSeason(BattleSkinType? season) => _record.LostSeason.Value = season;

    /// <summary>Counts a won level. Its points wait until the player sees them being added.</summary>
    public void AddPointsForLevel(LevelResultState.LevelResult result)
    {
        var league = Season.Value.Config;
        var level = LevelResultSummary.From(result);
        var points = CompetitivePointsRule.GetPoints(level, league.Collectable, league.EasyMultiplier, league.HardMultiplier);
        AddPendingPoints((int)points, CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
    }

    public void AddPendingPoints(int points, DateTime time, GenericOperationSource source)
    {
        if (points == 0 || !Season.Value.IsActive)
            return;
        _record.PendingPoints.Value += points;
        _record.PointsTime.Value = time;
    }

    public void ApplyPendingPoints()
    {
        _record.Points.Value += PendingPoints.Value;
        _record.PendingPoints.Value = 0;
    }

    /// <summary>
    /// Adds the points that wait. With his first ones the player joins the season. Points that he won before it ended count after it, too,
    /// even if they are his first.
    /// </summary>
    public void TakePendingPoints()
    {
        var points = PendingPoints.Value;
        if (points <= 0)
            return;
        ApplyPendingPoints();
        SetInitialPoints(points);
        if (Season.Value.HasEnded && !IsStarted.Value)
            _record.StartTime.Value = PointsTime.Value;
        else
            MarkStarted(CoreHub.Time.Now);
    }

    /// <summary>Notes the points with which the player joins the season, unless he has joined it.</summary>
    public void SetInitialPoints(int points)
    {
        if (InitialPoints.Value < 0)
            _record.InitialPoints.Value = points;
    }

    public void ClearInitialPoints() => _record.InitialPoints.Value = -1;

    public void MarkStarted(DateTime time)
    {
        if (Season.Value.IsActive && !IsStarted.Value)
            _record.StartTime.Value = time;
    }

    public void ClearStart() => _record.StartTime.Value = default;

    public void SetPoints(int points, DateTime time)
    {
        _record.Points.Value = points;
        _record.PendingPoints.Value = 0;
        _record.PointsTime.Value = time;
    }

    public bool HasPoints() => Points.Value > 0 || PendingPoints.Value > 0;

    public void SetPresented(bool isPresented) => _record.Presented.Value = isPresented;

    public void SetShownPlayerIndex(int index) => _record.ShownPlayerIndex.Value = index;

    public void SetWinStreak(int streak) => _record.WinStreak.Value = streak;

    /// <summary>The streak after one more season.</summary>
    public int NextWinStreak(bool isWon)
    {
        var step = isWon ? 1 : -1;
        return WinStreak.Value * step < 0 ? step : WinStreak.Value + step;
    }

    public void LeagueUp()
    {
        if (League.Value < Events.MaxDifficulty)
            _record.League.Value++;
    }

    public void LeagueDown()
    {
        if (League.Value > Events.MinDifficulty)
            _record.League.Value--;
    }

    /// <summary>
    /// Looks up which season is the player's: the one that he has not finished, or the one that runs now. A season that has not begun was
    /// found by a clock that ran ahead. Nobody waits for it, and the points from there count for the next season that runs.
    /// </summary>
    public void RefreshSeason()
    {
        var stored = FindStoredSeason();
        var running = FindRunningSeason();
        var isAhead = stored.Start > Now();
        var goesOn = isAhead ? HasPoints() && running.IsEmpty : HasPoints() || !stored.HasEnded;
        if (!stored.IsEmpty && goesOn)
        {
            _season.Value = stored;
            return;
        }
        var points = isAhead ? Points.Value + PendingPoints.Value : 0;
        _record.EventId.Value = running.Config.Id;
        _record.SeasonNumber.Value = running.SeasonNumber;
        ClearStart();
        ClearInitialPoints();
        SetPresented(false);
        SetPoints(0, default);
        SetShownPlayerIndex(-1);
        _season.Value = running;   // nobody sees the new one with the points of the old one
        AddPendingPoints(points, Now(), GenericOperationSource.BattleEvent);
    }

    /// <summary>Ends the season after the player has seen how it went. Without any points he stays in his league.</summary>
    public void FinishSeason(bool isWon, GenericOperationSource source)
    {
        if (HasPoints())
            SettleLeague(isWon);
        if (isWon)
            _record.MarkRewarded();
        ClearStart();
        ClearInitialPoints();
        SetPoints(0, default);
        SetShownPlayerIndex(-1);
        RefreshSeason();
    }

    void SettleLeague(bool isWon)
    {
        var streak = NextWinStreak(isWon);
        if (isWon && streak >= Events.VictoriesToUpgrade)
        {
            LeagueUp();
            streak = 0;
        }
        else if (!isWon && -streak >= Events.FailuresToDowngrade)
        {
            LeagueDown();
            streak = 0;
        }
        SetWinStreak(streak);
    }

    EventSeason<CalendarEventHandle> FindStoredSeason()
    {
        if (string.IsNullOrEmpty(EventId.Value) || SeasonNumber.Value is < 0 or > EventSeason.LastNumber)
            return EmptySeason;
        if (!Events.TryGetEventHandle(EventId.Value, League.Value, Calendar, out var league))
            return EmptySeason;
        return EventSeason.FromCalendar(league, Now, Origin, league.Config!, SeasonNumber.Value);
    }

    EventSeason<CalendarEventHandle> FindRunningSeason()
    {
        if (!Events.TryFindActiveEvent(Origin, Now(), _progress.Current.Value, League.Value, Calendar, out var league))
            return EmptySeason;
        var season = EventSeason.FromCalendar(league, Now, Origin, league.Config!);
        return _record.IsRewarded(season) ? EmptySeason : season;
    }

    EventSeason<CalendarEventHandle> EmptySeason => EventSeason.Empty(default(CalendarEventHandle), Now, Origin);

    static DateTime Now() => CoreHub.Time.Now;

    protected override void OnStart()
    {
        StartTime.Subscribe(time => _isStarted.Value = time != default);
        EventId.Subscribe(id => _skinType.Value = SkinOf(id));
        RefreshSeason();
        _record.Changes.ThrottleToFrameEnd().Subscribe(_ => OnChanged());
    }

    /// <summary>The events of the configuration are called like their looks.</summary>
    static BattleSkinType SkinOf(string eventId)
    {
        var isKnown = Enum.TryParse<BattleSkinType>(eventId, ignoreCase: true, out var skin) && Enum.IsDefined(skin);
        return isKnown ? skin : BattleSkinType.BattleVictories;
    }

    protected override void OnRefresh() => RefreshSeason();

    protected override void OnEndReplaceData() => RefreshSeason();

    protected override void OnReset()
    {
        _record.SeasonNumber.Value = -1;
        _record.EventId.Value = "";
        _record.StartTime.Value = default;
        _record.PointsTime.Value = default;
        SetShownPlayerIndex(-1);
    }
}
