using System.Reactive.Disposables;
using Engine;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>
/// Follows the runs of an event from the calendar. The player's progress belongs to the run whose number is stored with it: when
/// another one has begun, be it while the game was closed, he begins anew.
/// </summary>
public abstract class SeasonModel<T> : BaseModel
{
    [InjectMark] protected readonly ProgressModel Progress = null!;

    readonly ReactiveValue<EventSeason<T>> _season = new();
    readonly SerialDisposable _nextRefresh = new();

    public IReadOnlyReactiveValue<EventSeason<T>> Season => _season;

    /// <summary>Finds the run that covers now.</summary>
    public abstract EventSeason<T> ComputeSeason();

    /// <summary>Looks at the calendar. That happens by itself after midnight and when the player comes to another level.</summary>
    public void Refresh()
    {
        var season = ComputeSeason();
        _nextRefresh.Disposable = CoreHub.Time.Schedule(season.NextRefresh, Refresh);
        if (!IsReplacingData)
            BelongTo(season);   // a record that is just being replaced says nothing about its season
        _season.Value = season;
    }

    /// <summary>Gives up the progress if it belongs to another run, or if there is none.</summary>
    protected abstract void BelongTo(in EventSeason<T> season);

    protected static DateTime Now() => CoreHub.Time.Now;

    protected override void OnStart() => Progress.Current.Subscribe(_ => Refresh());

    protected override void OnRefresh() => Refresh();

    protected override void OnEndReplaceData() => Refresh();

    protected override void OnAfterGameRestart() => Refresh();   // the restart has emptied the clock
}
