using Engine;
using Game.Config;
using Game.Models;

namespace Game.World;

/// <summary>Dresses a figure of a film in what the player has chosen for one of the staff.</summary>
[Requires(typeof(FigureRenderer))]
public sealed class StaffClothes : Behaviour
{
    public AgentType Character;

    readonly FigureSkin _skin = new("Runtime skin");
    IDisposable? _wardrobe;

    protected override void OnStart()
    {
        Get<FigureRenderer>()!.Figure!.Skin = _skin;
        _wardrobe = StaffOutfit.Follow(Character, Dress);
    }

    void Dress(OutfitModel outfits) => StaffOutfit.Dress(_skin, Get<FigureRenderer>()!.Data!, outfits, Character);

    protected override void OnDestroy() => _wardrobe?.Dispose();
}
