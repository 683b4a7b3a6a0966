using System.Linq;
using Engine;

namespace Game.Config;

/// <summary>A dish that is made of other items. Its price is the sum of theirs, and its level follows from theirs.</summary>
public sealed class CompositeOrderableItemConfig : BaseItemConfig, IOrderableItem, ICompositeItem
{
    [Authored] EatingMode _clientInteraction;
    [Authored] ItemViewReference[] _viewsByLevel = [];
    [Authored] ItemRecipe[] _recipes = [];

    public EatingMode ClientInteraction => _clientInteraction;

    public ItemRecipe PrimaryRecipe => _recipes[0];

    public IReadOnlyList<ItemRecipe> AllRecipes => _recipes;

    public int Price
    {
        get
        {
            var price = 0;
            foreach (var component in PrimaryRecipe.Components)
                price += (component as IOrderableItem)?.Price ?? 0;
            return price;
        }
    }

    public override int RecipeDepth
    {
        get
        {
            var depth = 0;
            foreach (var recipe in _recipes)
                foreach (var component in recipe.Components)
                    depth = Math.Max(depth, component.RecipeDepth);
            return depth + 1;
        }
    }

    public override bool IsMadeWith(BaseItemConfig part) =>
        this == part || _recipes.SelectMany(static recipe => recipe.Components).Any(component => component.IsMadeWith(part));

    public ItemViewReference? ViewForLevel(int level) => LevelSwitch<BaseItemConfig>.Pick(_viewsByLevel, level);

    public override Task<Sprite?> LoadView(ItemViewKind kind) =>
        ViewForLevel(PrimaryRecipe.ResultLevel)?.LoadView(kind) ?? Task.FromResult<Sprite?>(null);

    internal override IEnumerable<ItemViewReference> AllViews => _viewsByLevel;
}
