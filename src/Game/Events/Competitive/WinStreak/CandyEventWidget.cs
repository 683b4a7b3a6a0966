using Game.Models;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>Announces the sweet streak beside the main menu, and is gone as soon as the player knows it.</summary>
public sealed class CandyEventWidget : BaseWidget
{
    CandyEventModel _model = null!;

    /// <summary>Whoever is curious need not wait for the announcement.</summary>
    public void OpenWindow()
    {
        if (CoreHub.States.IsBusy)
            return;
        BeginStreak();
        CoreHub.States.Switch<CandyEventState>(addToStack: true);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _model = CoreHub.Models.Get<CandyEventModel>();
        var isNews = !_model.IntroShown.Value && _model.IsUnlocked(CoreHub.Models.Get<ProgressModel>().Current.Value);
        SceneObject.SetActive(isNews);
        if (!isNews)
            return;
        _model.IntroShown.Subscribe(isShown => SceneObject.SetActive(!isShown)).AddTo(OnDeactivateDisposables);
        CoreHub.GameScheduler.Schedule(OpenWindowAndWaitForClosingAsync, WindowPriority.CollectableEventPresentation, ScheduledTaskFlags.RequiresInput)
            .AddTo(OnDeactivateDisposables);
    }

    Task OpenWindowAndWaitForClosingAsync() => MenuPresentation.OpenAsync<CandyEventState>(BeginStreak, GetOnDeactivateCancellationToken());

    /// <summary>False when the player knows it already.</summary>
    bool BeginStreak()
    {
        if (_model.IntroShown.Value)
            return false;
        _model.Begin();
        return true;
    }
}
