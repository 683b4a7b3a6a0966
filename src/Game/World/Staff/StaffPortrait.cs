using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Models;

namespace Game.World;

/// <summary>Dresses a figure of the interface in what the player has chosen for one of the staff.</summary>
[Requires(typeof(AgentUIAnimator))]
public sealed class StaffPortrait : Behaviour
{
    public AgentType Character;

    readonly SerialDisposable _wardrobe = new();

    protected override void OnEnable() => _wardrobe.Disposable = StaffOutfit.Follow(Character, Dress);

    void Dress(OutfitModel outfits) => Get<AgentUIAnimator>()!.Equip(outfits, Character);

    protected override void OnDisable() => _wardrobe.Disposable = null;
}
