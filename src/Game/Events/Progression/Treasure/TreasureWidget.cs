using System.Reactive.Disposables;
using Binding;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// Stands beside the main menu as long as its treasure lasts, says for how long that is, and leads there. Once a season, and once in
/// each run of the program, the treasure shows itself.
/// </summary>
public abstract class TreasureWidget<TModel, TState> : BaseWidget where TModel : TreasureModel where TState : BaseState
{
    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _timeUpdater = new();
    TModel _model = null!;

    public void OpenWindow()
    {
        if (CoreHub.States.IsBusy || !_model.Season.Value.IsActive)
            return;
        _model.MarkPresented();
        CoreHub.States.Switch<TState>(addToStack: true);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _model = CoreHub.Models.Get<TModel>();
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
        if (season.IsActive && !_model.IsPresented)
            CoreHub.GameScheduler.Schedule(PresentAsync, (int)WindowPriority.EndlessTreasureEventPresentation, ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);
    }

    Task PresentAsync() => MenuPresentation.OpenAsync<TState>(() =>
    {
        var isWanted = !_model.IsPresented && _model.Season.Value.IsActive;
        if (isWanted)
            _model.MarkPresented();
        return isWanted;
    }, GetOnDeactivateCancellationToken());
}

public sealed class EndlessTreasureWidget : TreasureWidget<EndlessTreasureModel, EndlessTreasureState>;

public sealed class EndlessTreasure_SnakeWidget : TreasureWidget<EndlessTreasure_SnakeModel, EndlessTreasure_SnakeState>;
