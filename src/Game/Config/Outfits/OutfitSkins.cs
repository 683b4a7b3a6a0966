using Engine;

namespace Game.Config;

/// <summary>Dresses figures in pieces of clothing.</summary>
static class OutfitSkins
{
    /// <summary>Puts a piece on over all others.</summary>
    /// <param name="color">The number of the skin's colour, counted from 1.</param>
    public static void Wear(this FigureSkin skin, OutfitItem item, int color, FigureData figure)
    {
        var name = item.GetSkin(color);
        if (name == "")
            return;
        if (figure.FindSkin(name) is { } part)
            skin.Add(part);
        else
            Log.Error($"{figure.Name} has no skin \"{name}\" for {item.Id}.");
    }
}
