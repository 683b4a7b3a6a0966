using Engine;
using Game.Config;

namespace Game.Progression;

/// <summary>How a number of equipment is shown to the player.</summary>
public sealed class EnhancementParameterConfig : IdentifiableScriptable
{
    [Authored] EquipmentParameter _type;
    [Authored] Sprite? _icon;
    [Authored] LocalizedString _localizedName, _localizedUnit;

    public EquipmentParameter Type => _type;

    public Sprite? Icon => _icon;

    public LocalizedString LocalizedName => _localizedName;

    /// <summary>The number with its unit. The text takes the number.</summary>
    public LocalizedString LocalizedUnit => _localizedUnit;
}
