using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>Dresses figures of the staff in what the player has chosen for them.</summary>
static class StaffOutfit
{
    /// <summary>
    /// Calls a function that dresses a figure, at once and after each change of clothes. In a room that is shown without the game the
    /// function is never called, and the figure looks as it is drawn.
    /// </summary>
    public static IDisposable Follow(AgentType character, Action<OutfitModel> dress)
    {
        if (!CoreHub.IsGameRunning || !CoreHub.Models.TryGet<OutfitModel>(out var outfits))
            return Disposable.Empty;
        dress(outfits);
        return outfits.ObserveOutfitChanges(character).ThrottleToFrameEnd().Subscribe(_ => dress(outfits));
    }

    /// <summary>Puts all clothes of one of the staff on a figure, once the player has chosen a colour of the skin.</summary>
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
