using Engine;
using Varnholt.AppModules;

namespace Game.World;

/// <summary>Describes all vibrations of the game.</summary>
public sealed class VibrationSettings : SettingsRootNodeSingleton<VibrationSettings>
{
    /// <summary>The text that devices read, with "{amplitude-envelope}" where the strengths belong.</summary>
    [field: Authored] public string PatternTemplate { get; private set; } = "";

    /// <summary>The vibrations. When two have the same type, the first one counts.</summary>
    [field: Authored] public List<VibrationPresetSettings> Presets { get; private set; } = [];
}
