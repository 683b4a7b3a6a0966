using Binding;
using Engine;
using Game.Boosts;
using SVCore;

namespace Game.Ui;

/// <summary>A card that says what one boost is called and does.</summary>
public sealed class HintBooster : BaseBindingBehaviourTarget
{
    [Authored] BaseBoostConfig _booster = null!;

    readonly SpriteProperty _icon = new();
    readonly LocalizedStringProperty _header = new(), _description = new();

    protected override void OnStart()
    {
        _icon.Value = _booster.Icon;
        _header.Value = _booster.LocalizedName;
        _description.Value = _booster.LocalizedDescription;
    }
}
