using System.Reactive.Disposables;
using Engine;
using Game.Config;

namespace Game.World;

/// <summary>The figure beside it wears what the player has chosen for one of the staff.</summary>
[Requires(typeof(AgentUIAnimator))]
public sealed class StaffPortrait : Behaviour
{
    public AgentType Character;

    readonly SerialDisposable _wardrobe = new();

    protected override void OnEnable() => _wardrobe.Disposable = StaffOutfit.Follow(Character, outfits => Get<AgentUIAnimator>()!.Equip(outfits, Character));

    protected override void OnDisable() => _wardrobe.Disposable = null;
}
