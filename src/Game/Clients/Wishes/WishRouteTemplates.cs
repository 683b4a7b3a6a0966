namespace Game.Clients;

/// <summary>Rules that must all hold for a guest to take a step of his way.</summary>
public sealed class WishRouteTemplates(params WishListRule[] rules)
{
    public static WishRouteTemplates HeaterReached { get; } = new(new StepSucceededRule<GoToHeaterWishStep>());
    public static WishRouteTemplates BuffetReached { get; } = new(new StepSucceededRule<GoToBuffetWishStep>());
    public static WishRouteTemplates VendingReached { get; } = new(new StepSucceededRule<VendingReturnWishStep>());
    public static WishRouteTemplates ReceptionEntered { get; } = new(new StepSucceededRule<EnterReceptionWishStep>());

    /// <summary>For steps before the guest has a table. When he has missed something there, he goes.</summary>
    public static WishRouteTemplates AllServed { get; } = new(new AllWishesServedRule());

    public static WishRouteTemplates HasTable { get; } = new(new WishListNonEmptyRule());

    /// <summary>For steps of a meal, which ends when somebody at the table has waited in vain.</summary>
    public static WishRouteTemplates HasTableNoMissedOrder { get; } = new(new WishListNonEmptyRule(), new ClientSequenceDoneCondition());

    public IReadOnlyList<WishListRule> Rules => rules;

    /// <param name="groups">The guest himself, then the others of his group who are there.</param>
    public bool Check(IReadOnlyList<ClientWishGroup> groups)
    {
        var view = new WishListView(groups);
        foreach (var rule in rules)
            if (!rule.Evaluate(view))
                return false;
        return true;
    }
}
