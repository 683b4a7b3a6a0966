using Engine;
using Game.Ui;
using SVCore;

namespace Game.Level;

/// <summary>Shows the player how his level went.</summary>
public sealed partial class LevelResultState : BaseRestorableState
{
    double _openedAt;

    public LevelResult Data => (RawData as LevelResult)!;

    /// <summary>
    /// Whether the player has had the time to read the result. Until then a tap beside it was meant for the room, and closes nothing.
    /// </summary>
    public bool IsRead => Time.UnscaledNow >= _openedAt + PressRule.SecondsToRead;

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UILevelCompletedContext>();
        Preload<UILevelFailedContext>();
        Preload<UICharacterHintContext>(ContextFlags.KeepAlive);
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        _openedAt = Time.UnscaledNow;
        CoreHub.PauseManager.Reset();
        CoreHub.SoundController.SetPreset(SoundPreset.LevelEnd);
        if (Data.IsCompleted)
            Activate<UILevelCompletedContext>();
        else
            Activate<UILevelFailedContext>();
    }

    protected override void OnDisableState()
    {
        Deactivate<UILevelCompletedContext>();
        Deactivate<UILevelFailedContext>();
        base.OnDisableState();
    }
}
