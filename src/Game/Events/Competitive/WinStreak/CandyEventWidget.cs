using Game.Models;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>Announces beside the main menu what levels won in a row bring, and is gone as soon as the player knows it.</summary>
public sealed class CandyEventWidget : BaseWidget
{
    [InjectMark] readonly CandyEventModel _model = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    /// <summary>Opens the announcement before its turn, when the player taps on it.</summary>
    public void OpenWindow()
    {
        if (CoreHub.States.IsBusy)
            return;
        BeginStreak();
        CoreHub.States.Open<CandyEventState>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var isNews = !_model.IntroShown.Value && _model.IsUnlocked(_progress.Current.Value);
        SceneObject.SetActive(isNews);
        if (!isNews)
            return;
        _model.IntroShown.Subscribe(isShown => SceneObject.SetActive(!isShown)).AddTo(OnDeactivateDisposables);
        CoreHub.GameScheduler
            .Schedule(OpenWindowAndWaitForClosingAsync, WindowPriority.CollectableEventPresentation, ScheduledTaskFlags.RequiresInput)
            .AddTo(OnDeactivateDisposables);
    }

    Task OpenWindowAndWaitForClosingAsync() =>
        MenuPresentation.OpenAsync<CandyEventState>(BeginStreak, GetOnDeactivateCancellationToken(), leadsIntoLevel: true);

    /// <summary>Gives the player his first sweets. Answers false when he knows them already.</summary>
    bool BeginStreak()
    {
        if (_model.IntroShown.Value)
            return false;
        _model.Begin();
        return true;
    }
}
