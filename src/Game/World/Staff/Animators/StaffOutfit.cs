using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>Puts on figures of the staff what the player has chosen for them.</summary>
static class StaffOutfit
{
    /// <summary>Calls at once and after each change. In a room that is shown without the game everybody wears what he is drawn in.</summary>
    public static IDisposable Follow(AgentType character, Action<OutfitModel> dress)
    {
        if (!CoreHub.Core.IsAlive() || CoreHub.Models is not { } models || !models.TryGet<OutfitModel>(out var outfits))
            return Disposable.Empty;
        dress(outfits);
        return outfits.ObserveOutfitChanges(character).ThrottleToFrameEnd().Subscribe(_ => dress(outfits));
    }

    /// <summary>Changes nothing while no colour of the skin is chosen.</summary>
    public static void Dress(FigureSkin skin, FigureData figure, OutfitModel outfits, AgentType character)
    {
        var color = outfits.GetSkinColor(character);
        if (color == 0)
            return;
        skin.Clear();
        foreach (var slot in outfits.GetSlots(character))
            if (outfits.GetEquippedItem(character, slot) is { } item)
                skin.Wear(item, color, figure);
    }
}
