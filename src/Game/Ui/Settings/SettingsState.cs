using SVCore;

namespace Game.Ui;

/// <summary>The settings lie over the main menu.</summary>
public sealed class SettingsState : BaseState
{
    protected override void OnPreload() => Preload<UISettingsContext>();

    protected override void OnActivate() => Activate<UISettingsContext>();

    protected override void OnDeactivate() => Deactivate<UISettingsContext>();
}
