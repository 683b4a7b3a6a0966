using Engine;
using Varnholt.AppModules;

namespace Game.World;

/// <summary>All vibrations of the game, and the text into which their strengths are written.</summary>
public sealed class VibrationSettings : SettingsRootNodeSingleton<VibrationSettings>
{
    /// <summary>Has the place "{amplitude-envelope}" for the strengths.</summary>
    [field: Authored] public string PatternTemplate { get; private set; } = "";

    /// <summary>Of two for the same feeling the first one counts.</summary>
    [field: Authored] public List<VibrationPresetSettings> Presets { get; private set; } = [];
}
