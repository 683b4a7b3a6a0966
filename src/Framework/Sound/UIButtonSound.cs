using Engine;

namespace SVCore;

/// <summary>The sound of a button. It also tells the game that a button was clicked.</summary>
public sealed class UIButtonSound : Behaviour, IControlSound, IEarlyPressHandler
{
    public enum Trigger
    {
        Click = 0,
        RightClick = 1,
        Down = 2,
        Up = 3,
        Enter = 4,
        Exit = 5,
    }

    [Authored] Trigger _trigger;
    [Authored] UISoundType _clip;
    [Authored] EventReference _customClip;   // played instead of the clip when it is set
    Selectable? _selectable;

    Trigger IControlSound.PlaysOn => _trigger;

    Selectable? IControlSound.Control => _selectable;

    protected override void OnWake() => _selectable = Get<Selectable>();

    void IEarlyPressHandler.OnEarlyPress() => SoundController.Instance?.PlayUISound(UISoundType.TooEarly);

    void IControlSound.Play()
    {
        if (_customClip.IsSet)
            SoundController.Instance?.Play2DSound(_customClip);
        else
            SoundController.Instance?.PlayUISound(_clip);
        CoreHub.Events.OnButtonClicked.Invoke();
    }
}
