using Engine;
using Game.Config;

namespace Game.Progression;

/// <summary>How a number of equipment is shown to the player.</summary>
public sealed class EnhancementParameterConfig : IdentifiableScriptable
{
    const double FirstRounded = 10;   // smaller numbers would look the same if they were rounded

    [Authored] EquipmentParameter _type;
    [Authored] Sprite? _icon;
    [Authored] LocalizedString _localizedName, _localizedUnit;

    public EquipmentParameter Type => _type;

    public Sprite? Icon => _icon;

    public LocalizedString LocalizedName => _localizedName;

    /// <summary>The number with its unit. The text takes the number.</summary>
    public LocalizedString LocalizedUnit => _localizedUnit;

    /// <summary>A number with its unit, as the player reads it: "2.3 s".</summary>
    public string Tell(double value) =>
        _localizedUnit.Get(value.ToString(Math.Abs(value) < FirstRounded ? "0.#" : "0", Texts.Selected.Numbers));
}
