namespace Game.Config;

/// <summary>An item that guests order and pay for.</summary>
public interface IOrderableItem
{
    ItemCode Code { get; }

    EatingMode ClientInteraction { get; }

    int Price { get; }
}

/// <summary>An item that is made of others.</summary>
public interface ICompositeItem
{
    /// <summary>The usual recipe, which decides the price.</summary>
    ItemRecipe PrimaryRecipe { get; }

    IReadOnlyList<ItemRecipe> AllRecipes { get; }

    int RecipeDepth { get; }
}
