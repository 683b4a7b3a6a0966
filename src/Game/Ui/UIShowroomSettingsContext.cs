using Binding;
using SVCore;

namespace Game;

/// <summary>How loud the game is. The player's choice is kept.</summary>
public sealed class UIShowroomSettingsContext : BaseUIContext
{
    readonly FloatProperty _soundVolume = new(1);
    readonly FloatProperty _musicVolume = new(1);

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => Deactivate<UIShowroomSettingsContext>();

    protected override void OnShadowClicked() => Close();
}
