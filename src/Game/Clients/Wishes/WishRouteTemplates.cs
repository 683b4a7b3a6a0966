namespace Game.Clients;

/// <summary>Rules that must all hold for a guest to take a step of his way.</summary>
public sealed class WishRouteTemplates(params WishListRule[] rules)
{
    public IReadOnlyList<WishListRule> Rules => rules;

    /// <param name="groups">The guest himself first.</param>
    public bool Check(IReadOnlyList<ClientWishGroup> groups)
    {
        var view = new WishListView(groups);
        foreach (var rule in rules)
            if (!rule.Evaluate(view))
                return false;
        return true;
    }
}
