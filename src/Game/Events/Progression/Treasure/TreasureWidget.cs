using System.Reactive.Disposables;
using Binding;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// A treasure beside the main menu, as long as its season lasts: the time that is left, and the way there. Once a season, and once in
/// each run of the program, the treasure opens by itself.
/// </summary>
public abstract class TreasureWidget<TModel, TState> : BaseWidget where TModel : TreasureModel where TState : BaseState
{
    [InjectMark] readonly TModel _model = null!;

    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _timeUpdater = new();

    public void OpenWindow()
    {
        if (CoreHub.States.IsBusy || !_model.Season.Value.IsActive)
            return;
        _model.MarkPresented();
        CoreHub.States.Open<TState>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _model.Refresh();
        _model.Season.Subscribe(UpdateWidget).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _timeUpdater.Disposable = null;
    }

    void UpdateWidget(EventSeason<TreasureModel> season)
    {
        SceneObject.SetActive(season.IsActive);
        _timeUpdater.Disposable = season.IsActive ? SeasonTime.Show(season, _seasonTime) : null;
        if (!season.IsActive || _model.IsPresented)
            return;
        const int order = (int)WindowPriority.EndlessTreasureEventPresentation;   // the bare slot, which comes before all other events
        CoreHub.GameScheduler.Schedule(PresentAsync, order, ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);
    }

    Task PresentAsync() => MenuPresentation.OpenAsync<TState>(BeginPresentation, GetOnDeactivateCancellationToken());

    /// <summary>Notes that the player sees the treasure now. Answers false when he need not.</summary>
    bool BeginPresentation()
    {
        if (_model.IsPresented || !_model.Season.Value.IsActive)
            return false;
        _model.MarkPresented();
        return true;
    }
}

public sealed class EndlessTreasureWidget : TreasureWidget<EndlessTreasureModel, EndlessTreasureState>;

public sealed class EndlessTreasure_SnakeWidget : TreasureWidget<EndlessTreasure_SnakeModel, EndlessTreasure_SnakeState>;
