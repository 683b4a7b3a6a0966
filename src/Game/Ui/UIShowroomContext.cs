using System.Collections;
using Binding;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Lies over the café of the <see cref="ShowroomState"/>: its clock, a pause, and the way to the settings.</summary>
public sealed class UIShowroomContext : BaseUIContext
{
    readonly StringProperty _gameTime = new("0:00");
    readonly BoolProperty _isPaused = new();
    double _opened;
    int _shownSeconds;

    public void OpenSettings() => Activate<UIShowroomSettingsContext>();

    [GameHotkey(InputActionType.NavBack)]
    public void TogglePause()
    {
        _isPaused.Value = !_isPaused.Value;
        if (_isPaused.Value)
            CoreHub.PauseManager.Pause(this);
        else
            CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(_isPaused.Value ? SoundPreset.Pause : SoundPreset.Normal);
    }

    /// <summary>The guests wait for the answer without losing patience.</summary>
    public void Restart()
    {
        var question = new object();
        CoreHub.PauseManager.Pause(question);
        UIMessageBoxContext.ShowYesNo(Text("restart_title"), Text("restart_question"), Text("restart_yes"), () =>
        {
            CoreHub.PauseManager.Unpause(question);
            CoreHub.ShutterController.Run(RestartBehindBlind());
        }, Text("restart_no"), () => CoreHub.PauseManager.Unpause(question));
    }

    static string Text(string entry) => LocalizationKeys.Localize("Showroom//" + entry);

    /// <summary>The blind comes down first, and opens when the game has begun anew.</summary>
    static IEnumerator RestartBehindBlind()
    {
        yield return CoreHub.ShutterController.Get<LogoShutterNode>().Activate(instant: false, autoClose: true);
        CoreHub.States.RestartGame();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _opened = Time.Now;
    }

    protected override void OnDeactivate()
    {
        if (_isPaused.Value)
            TogglePause();
        base.OnDeactivate();
    }

    protected override void OnUpdate()
    {
        var seconds = (int)(Time.Now - _opened);
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        _gameTime.Value = $"{seconds / 60}:{seconds % 60:00}";
    }
}
