using Game.Clients;

namespace Game.Tests.Clients;

public sealed class WishRuleTests
{
    static readonly WishStep.WishResult _good = new(WishStep.Outcome.Success), _bad = new(WishStep.Outcome.Failed);

    static T Done<T>(T wish, WishStep.WishResult result) where T : WishStep
    {
        wish.Result = result;
        return wish;
    }

    static OrderWishStep Missed(int index)
    {
        var result = new WishStep.WishResult(WishStep.Outcome.Failed);
        result.SetServiceInfo(new WishStep.ServiceInfo { TimedOut = true });
        return Done(new OrderWishStep([], index, 3), result);
    }

    static ClientWishGroup Guest(params WishStep[] past) => new([.. past, new LeaveWishStep()], past.Length);

    static bool Check(WishRouteTemplates rules, params ClientWishGroup[] guests) => rules.Check(guests);

    [Fact]
    public void Only_who_was_served_so_far_goes_on_to_the_desk()
    {
        Assert.True(Check(WishRouteTemplates.AllServed, Guest()));
        Assert.True(Check(WishRouteTemplates.AllServed, Guest(Done(new GoToHeaterWishStep(), _bad), Done(new HeaterWarmUpWishStep(), _good))));
        Assert.False(Check(WishRouteTemplates.AllServed, Guest(Done(new HeaterWarmUpWishStep(), _bad))));
        Assert.False(Check(WishRouteTemplates.AllServed, Guest(new HeaterWarmUpWishStep())));
    }

    [Fact]
    public void Who_has_reached_a_place_leaves_it_also_unserved()
    {
        Assert.False(Check(WishRouteTemplates.HeaterReached, Guest()));
        Assert.True(Check(WishRouteTemplates.HeaterReached, Guest(Done(new GoToHeaterWishStep(), _good), Done(new HeaterWarmUpWishStep(), _bad))));
        Assert.False(Check(WishRouteTemplates.HeaterReached, Guest(Done(new GoToHeaterWishStep(), _bad), Done(new HeaterWarmUpWishStep(), _bad))));
        Assert.False(Check(WishRouteTemplates.HeaterReached, Guest(Done(new GoToHeaterWishStep(), _good), Done(new GoToTableWishStep(), _good))));
    }

    [Fact]
    public void One_missed_order_ends_the_meal_of_everybody_at_the_table_but_not_of_another_meal()
    {
        var seated = Done(new TableRequestWishStep(), new(WishStep.Outcome.Success, new TableAssignmentPayload("table")));
        var content = Guest(seated, Done(new OrderWishStep([], 0, 3), _good));
        Assert.True(Check(WishRouteTemplates.HasTableNoMissedOrder, content));
        Assert.False(Check(WishRouteTemplates.HasTableNoMissedOrder, Guest(Done(new TableRequestWishStep(), _bad))));
        Assert.False(Check(WishRouteTemplates.HasTableNoMissedOrder, content, Guest(Done(new OrderWishStep([], 0, 3), _good), Missed(1))));
        Assert.True(Check(WishRouteTemplates.HasTable, Guest(seated, Missed(0))));
        Assert.True(Check(WishRouteTemplates.HasTableNoMissedOrder, Guest(seated, Missed(0), Done(new OrderWishStep([], 0, 1), _good))));
    }
}
