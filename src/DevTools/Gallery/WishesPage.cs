using Engine;
using Game.Clients;
using Game.Equipment;
using Varnholt.Tools.FloatingHints;

namespace DevTools.Gallery;

/// <summary>The bubbles of guests in every stage of patience, and the last one of a guest who has lost his.</summary>
static class WishesPage
{
    const string Coffee = "items/coffee-2", Waffle = "items/waffle-2";

    static readonly Color[] _tiers =
        Assets.Template("templates/people/guest")!.GetInChildren<WishBubbleView>(includeInactive: true)!.ColorTiers;

    [DrawnAs("gallery/wishes")]
    static void Show()
    {
        Assets.Template("templates/cafe/furnished")!.Copy();
        Drawables.AddCamera();
        PlacementHints.Manager = HintsPage.MakeManager();
        for (var tier = 0; tier < _tiers.Length - 1; tier++)
        {
            var x = tier * 2.9f - 6.6f;
            ShowWish("wish-bubble", new(x, 1.6f, 0), tier, Coffee, null);
            ShowWish("wish-bubble", new(x, -0.4f, 0), tier, Coffee, Waffle);
            ShowWish("wish-bubble-mini", new(x, -1.8f, 0), tier, "ui/icon-chair", null);
            ShowPair(new(x + 0.6f, -3.8f, 0), tier);
        }
        ShowWish("wish-bubble", new(5.8f, -2.2f, 0), 4, Coffee, null).SetTimeout(true).Release();
    }

    static Transform At(Vector3 position)
    {
        var place = new SceneObject("Place").Transform;
        place.Position = position;
        return place;
    }

    static WishBubble ShowWish(string template, Vector3 position, int tier, string first, string? second)
    {
        return PlacementHints.Of(Assets.Load<WishBubble>("templates/hints/" + template), 1).HangOver(At(position))!
            .SetSprites(SpriteLibrary.Find(first), second == null ? null : SpriteLibrary.Find(second))
            .SetBaseColor(_tiers[tier + 1])
            .SetFillColor(_tiers[tier])
            .SetPhase(0.35f + 0.1f * tier);
    }

    static void ShowPair(Vector3 position, int tier)
    {
        var pair = PlacementHints.Of(Assets.Load<DoubleWishBubble>("templates/hints/wish-bubble-pair"), 1).HangOver(At(position))!;
        Fill(pair.GetSubWish(0), 0.7f).SetSprites(SpriteLibrary.Find(Waffle), null);
        Fill(pair.GetSubWish(1), 0.3f).SetSprites(SpriteLibrary.Find(Coffee), SpriteLibrary.Find(Waffle));

        ISubWishBubbleView Fill(ISubWishBubbleView half, float phase) =>
            half.SetBaseColor(_tiers[tier + 1]).SetFillColor(_tiers[tier]).SetPhase(phase);
    }
}
