using Game.Clients;
using Game.Level;

namespace Game.Tests.Level;

public sealed class StationTests : LevelTest
{
    readonly List<string> _log = [];
    readonly StationSet _set = new();

    /// <summary>Serves order wishes, as its test says.</summary>
    sealed class Counter(string name, List<string> log) : StationBase
    {
        public Func<WishRequest, bool> Accepts = static _ => true;
        public bool IsOpen = true;

        public override string Name => name;

        protected override bool IsActive => IsOpen;

        protected override void OnInit() => log.Add($"{name} begins");

        protected override bool TryAcceptWish(WishRequest request) => request.CurrentWish is OrderWishStep && Accepts(request);

        protected override bool TryHandleUserAction(UserAction action)
        {
            if (action.TargetId != name)
                return false;
            log.Add($"{name} is tapped");
            return true;
        }

        protected override void OnModelStep(double seconds) => log.Add($"{name} steps");
    }

    Counter Add(string name)
    {
        var counter = new Counter(name, _log);
        _set.Add(counter);
        return counter;
    }

    /// <summary>Behind the menu nobody but the exit touches the guest.</summary>
    Client Begin()
    {
        StartLevel();
        _set.Init(Session);
        Events.OnClientWishBinded.AddListener(bound => _log.Add($"bound {bound.Wish.DebugName}"));
        return AddGuest(new OrderWishStep([], 0, 2), new LeaveWishStep());
    }

    [Fact]
    public void The_first_station_that_accepts_a_wish_has_it()
    {
        Add("closed").IsOpen = false;
        Add("picky").Accepts = static _ => false;
        var taker = Add("taker");
        taker.Accepts = request => request.WishTokenFactory(taker) != null;
        Add("late").Accepts = static _ => throw new InvalidOperationException("nobody asks here");
        var guest = Begin();
        _log.Clear();
        _set.BindCurrentWish(guest);
        _set.BindCurrentWish(guest);   // it is being served now
        Assert.Single(_log);
        Assert.Same(taker, guest.WishToken!.Owner);
        Assert.Equal((0, WishStep.WishState.Process), (guest.CurrentWishIndex, guest.CurrentWish!.State));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_station_that_fails_with_a_wish_costs_the_guest_only_that_wish()
    {
        var broken = Add("broken");
        broken.Accepts = request =>
        {
            request.ViewTokenFactory(broken);
            request.WishTokenFactory(broken).StartPatience(new PatienceProfile(0, 0, 1, 1, 1));
            throw new InvalidOperationException("out of order");
        };
        Add("next").Accepts = static _ => throw new InvalidOperationException("gets a wish that is over");
        var guest = Begin();
        _set.BindCurrentWish(guest);
        Assert.IsType<LeaveWishStep>(guest.CurrentWish);
        Assert.Equal((true, true), (guest.CanObtainViewToken, guest.CanObtainWishToken));
        Assert.Empty(CountdownTimer.All);
        Assert.Contains("out of order", Assert.Single(Errors));
    }

    [Fact]
    public void A_wish_that_nobody_serves_is_skipped()
    {
        var guest = Begin();
        _set.BindCurrentWish(guest);
        Assert.Equal(WishStep.Outcome.Failed, guest.PreviousWish!.Result!.Outcome);
        Assert.Equal(ClientMood.Neutral, guest.Mood.Value);
        Assert.Contains("Unable to bind wish", Assert.Single(Errors));
    }

    [Fact]
    public void Every_station_takes_its_own_taps_and_leaves_the_others()
    {
        var (a, b) = (Add("a"), Add("b"));
        Begin();
        _set.Init(Session);
        b.Schedule(() => _log.Add("b's own work"));
        var taps = Session.UserActions;
        foreach (var target in (string[])["b", "nobody", "a", "a"])
            taps.Enqueue(UserAction.Create(target));
        taps.Release();
        _set.FixedStep(Step);
        Assert.Equal(["a begins", "b begins", "a is tapped", "a is tapped", "a steps", "b's own work", "b is tapped", "b steps"], _log);
        Assert.Equal("nobody", Assert.Single(taps.Released).TargetId);
        a.IsOpen = b.IsOpen = false;
        _log.Clear();
        _set.FixedStep(Step);
        Assert.Empty(_log);
    }

    [Fact]
    public void A_station_that_fails_in_its_step_stops_none_of_the_others()
    {
        var broken = Add("broken");
        Add("next");
        Begin();
        broken.Scheduler.ToString();
        Session.UserActions.Enqueue(new(0, UserAction.Tap, null, 0));
        broken.Schedule(() => throw new InvalidOperationException("out of order"));
        _log.Clear();
        _set.FixedStep(Step);
        Assert.Equal(["broken steps", "next steps"], _log);
    }

    [Fact]
    public void A_union_has_every_station_once()
    {
        var shared = Add("shared");
        var other = new StationSet();
        other.AddRange([new Counter("own", _log), shared]);
        Assert.Equal(["shared", "own"], System.Linq.Enumerable.Select(_set | other, static station => station.Name));
        Assert.Same(shared, _set.Get<Counter>());
        Assert.Null(_set.Get<ExitStation>());
    }
}
