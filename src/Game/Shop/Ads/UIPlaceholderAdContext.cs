using System.Globalization;
using Binding;
using Engine;
using SVCore;

namespace Game.Shop;

/// <summary>
/// A sign where an advertisement would run, over everything and whatever happens below it. The game stands still meanwhile. A player who
/// closes it before the clock has run down gets nothing.
/// </summary>
[GameHotkeyBlocker]
public sealed class UIPlaceholderAdContext : BaseUIContext
{
    readonly StringProperty _secondsLeft = new("");
    readonly FloatProperty _progress = new();
    readonly BoolProperty _isForReward = new();
    TaskCompletionSource<bool>? _end;
    float _seconds, _watched;

    /// <returns>The player has seen it to the end.</returns>
    public static Task<bool> ShowAsync(float seconds, bool isForReward)
    {
        var window = CoreHub.ContextManager.Activate<UIPlaceholderAdContext>(ContextActionFlags.Force)
            ?? throw new InvalidOperationException("There is no window for the placeholder.");
        window.SetOwnFlags(ContextFlags.KeepAlive | ContextFlags.KeepVisible);   // the player may be on his way to another state
        var end = window.Begin(seconds, isForReward);
        CoreHub.ContextManager.Flush();
        return end;
    }

    Task<bool> Begin(float seconds, bool isForReward)
    {
        _end = new();
        _seconds = seconds;
        _watched = 0;
        _isForReward.Value = isForReward;
        ShowTime();
        return _end.Task;
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => End(isSeen: false);

    protected override void OnActivate()
    {
        base.OnActivate();
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
    }

    protected override void OnDeactivate()
    {
        CoreHub.PauseManager.Unpause(this);
        End(isSeen: false);   // nobody may wait for it for ever
        base.OnDeactivate();
    }

    protected override void OnUpdate()
    {
        if (_end == null)
            return;
        _watched += Time.UnscaledDelta;
        ShowTime();
        if (_watched >= _seconds)
            End(isSeen: true);
    }

    void ShowTime()
    {
        _secondsLeft.Value = Math.Ceiling(Math.Max(0, _seconds - _watched)).ToString(CultureInfo.InvariantCulture);
        _progress.Value = Math.Clamp(_watched / _seconds, 0, 1);
    }

    void End(bool isSeen)
    {
        if (_end is not { } end)
            return;
        _end = null;
        SetOwnFlags(ContextFlags.None);
        CoreHub.ContextManager.Deactivate<UIPlaceholderAdContext>(ContextActionFlags.Force);
        end.SetResult(isSeen);
    }
}
