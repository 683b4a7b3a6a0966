using SVCore;

namespace Game.Ui;

/// <summary>The settings lie over the main menu.</summary>
public sealed class SettingsState : WindowState<UISettingsContext>;
