namespace Game.Clients;

/// <summary>A question with yes or no about how a visit has gone so far. Has no state, so that all guests share it.</summary>
public abstract class WishListRule
{
    public abstract bool Evaluate(WishListView view);
}
