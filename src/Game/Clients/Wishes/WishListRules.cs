namespace Game.Clients;

/// <summary>The guest has got all that he wanted so far. Walking somewhere does not count.</summary>
public sealed class AllWishesServedRule : WishListRule
{
    public override bool Evaluate(WishListView view)
    {
        var (wishes, current) = view.First;
        for (var i = 0; i < current; i++)
            if (!wishes[i].IsAuxiliary && wishes[i].Result is not { Outcome: WishStep.Outcome.Success })
                return false;
        return true;
    }
}

/// <summary>The guest has been given a table.</summary>
public sealed class WishListNonEmptyRule : WishListRule
{
    public override bool Evaluate(WishListView view)
    {
        var (wishes, current) = view.First;
        for (var i = 0; i < current; i++)
            if (!string.IsNullOrEmpty(wishes[i].Result?.GetPayload<TableAssignmentPayload>()?.TableId))
                return true;
        return false;
    }
}

/// <summary>Nobody of the group has waited in vain for an order of this meal.</summary>
public sealed class ClientSequenceDoneCondition : WishListRule
{
    public override bool Evaluate(WishListView view)
    {
        for (var i = 0; i < view.Groups.Count; i++)
            if (HasMissedOrder(view.Groups[i]))
                return false;
        return true;
    }

    static bool HasMissedOrder(ClientWishGroup guest)
    {
        for (var i = Math.Min(guest.CurrentIndex, guest.Wishes.Count - 1); i >= 0; i--)
        {
            if (guest.Wishes[i] is not OrderWishStep order)
                continue;
            if (order.Result is { ServiceInfo.TimedOut: true })
                return true;
            if (order.IsFirstOrder)
                return false;
        }
        return false;
    }
}

/// <summary>The last way that the guest went was a <typeparamref name="T"/>, and he arrived.</summary>
public sealed class StepSucceededRule<T> : WishListRule where T : WishStep
{
    public override bool Evaluate(WishListView view)
    {
        var (wishes, current) = view.First;
        for (var i = current - 1; i >= 0; i--)
        {
            if (wishes[i] is T)
                return wishes[i].Result is { Outcome: WishStep.Outcome.Success };
            if (wishes[i].IsAuxiliary)
                return false;
        }
        return false;
    }
}
