using Engine;
using Game.Ui;
using SVCore;

namespace Game.Level;

/// <summary>Shows the player how his level went.</summary>
public sealed partial class LevelResultState : BaseRestorableState
{
    public LevelResult Data => (RawData as LevelResult)!;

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
