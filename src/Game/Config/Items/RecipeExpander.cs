namespace Game.Config;

/// <summary>Tells what dishes are made of.</summary>
public static class RecipeExpander
{
    /// <summary>The items that a dish is made of. An item that is not made of others is returned itself.</summary>
    /// <param name="recursive">Goes on until nothing is left that is made of others.</param>
    public static IEnumerable<BaseItemConfig> Expand(BaseItemConfig item, bool recursive)
    {
        if (item is not ICompositeItem composite)
        {
            yield return item;
            yield break;
        }
        foreach (var component in composite.PrimaryRecipe.Components)
        {
            if (!recursive)
                yield return component;
            else
                foreach (var part in Expand(component, true))
                    yield return part;
        }
    }
}
