using Binding;
using Engine;
using SVCore;

namespace Game.Ui;

// The last half minute speeds the heart as long as guests are there, for with them even a reached goal is lost: drums join the music,
// the clock beats, and in the end it ticks.
public sealed partial class UIHUDTopbarContext
{
    const int HurrySeconds = 30, TickingSeconds = 10;

    readonly IntProperty _gameTimeInSec = new();
    readonly BoolProperty _isHurry = new();

    /// <summary>True in the last half minute when the goal is reached and guests are still there. A player may think he has won.</summary>
    readonly BoolProperty _isLastGuestAwaited = new();

    readonly CommandProperty _onBeat = new();
    [Authored] EventReference _tickSound, _lastTickSound;

    /// <summary>The parameter of the music that lets the drums join.</summary>
    [Authored] string _hurryParameter = null!;

    void ShowTime(double left, bool isInDanger)
    {
        var (shown, seconds) = (_gameTimeInSec.Value, (int)left);
        _gameTimeInSec.Value = seconds;
        SetHurry(left < HurrySeconds && isInDanger);
        _isLastGuestAwaited.Value = _isHurry.Value && _objectiveComplete.Value;
        if (!_isHurry.Value || seconds >= shown)
            return;
        _onBeat.Invoke();
        if (seconds < TickingSeconds)
            CoreHub.SoundController.Play2DSound(seconds > 0 ? _tickSound : _lastTickSound);
    }

    void SetHurry(bool isHurry)
    {
        if (_isHurry.Value == isHurry)
            return;
        _isHurry.Value = isHurry;
        SoundSystem.SetParameter(_hurryParameter, isHurry ? 1 : 0);
    }
}
