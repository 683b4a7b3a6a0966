using Binding;
using Engine;

namespace SVCore;

/// <summary>The sound of a button that depends on a yes or no of the view model, such as a lock that opens or does not.</summary>
public sealed class UIBoolButtonSoundBinding : BoolBinding, IControlSound
{
    [Authored] UIButtonSound.Trigger _trigger;
    [Authored] UISoundType _positiveSound, _negativeSound;
    [Authored] EventReference _positiveCustomEvent, _negativeCustomEvent;
    Selectable? _selectable;

    UIButtonSound.Trigger IControlSound.PlaysOn => _trigger;

    Selectable? IControlSound.Control => _selectable;

    protected override void OnWake()
    {
        _selectable = Get<Selectable>();
        base.OnWake();
    }

    void IControlSound.Play()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        var isPositive = Property != null && BoolValue;
        var custom = isPositive ? _positiveCustomEvent : _negativeCustomEvent;
        if (custom.IsSet)
            SoundController.Instance?.Play2DSound(custom);
        else
            SoundController.Instance?.PlayUISound(isPositive ? _positiveSound : _negativeSound);
    }
}
