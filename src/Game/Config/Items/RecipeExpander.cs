namespace Game.Config;

/// <summary>Takes dishes apart.</summary>
public static class RecipeExpander
{
    /// <summary>What the item is made of, or the item itself; with <paramref name="recursive"/> only what is not made of anything.</summary>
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
