using Binding;
using Game.Level;
using Game.Tutorial;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>The ways out of a pause: back into the level, to its beginning, or home.</summary>
public sealed class UIPauseContext : BaseUIContext
{
    readonly StringProperty _currentLevel = new("");
    readonly BoolProperty _exitEnabled = new(true), _restartEnabled = new(true);
    GameSessionContext _session = null!;

    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (!IsStatesBusy)
            GoBack();
    }

    /// <summary>Asks first, for it costs a life.</summary>
    public void Restart()
    {
        if (IsStatesBusy)
            return;
        SetStateData<CustomDialogState>(new CustomDialogState.DialogData(LocKeys.UI.WindowRestartMessage.Localize(),
        [
            new(IsPrimary: true, LocKeys.Common.No.Localize(), CloseOnClick: true, null),
            new(IsPrimary: false, LocKeys.Common.Yes.Localize(), CloseOnClick: false, () => LevelRestart.WithLife(RestartLevel, lives: 2)),
        ], pauseGame: true));
        SwitchState<CustomDialogState>(addToStack: true);
    }

    static void RestartLevel()
    {
        GetContext<GameSessionContext>().FinishLevel(nameof(UIPauseContext), LevelEndReason.UserRestart);
        LevelRestart.ThroughBriefing();
    }

    public void ExitMenu()
    {
        if (!IsStatesBusy)
            _session.FinishLevel(nameof(UIPauseContext), LevelEndReason.UserExit);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _session = GetContext<GameSessionContext>();
        _currentLevel.Value = LocKeys.UI.WindowLevelBriefingLevel.Localize(_session.LevelConfig?.Number.Level ?? 1);
        if (!_session.IsInitialized)
            return;
        _session.GameFeatures.ObserveEnabled(GameFeature.LevelQuitButton).Subscribe(isEnabled =>
            _exitEnabled.Value = _restartEnabled.Value = isEnabled).AddTo(OnDeactivateDisposables);
    }

    protected override void OnShadowClicked() => Back();
}
