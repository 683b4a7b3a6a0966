using System.Reactive.Linq;
using Engine;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Tests.Level;
using Game.World;
using static Game.Clients.ClientStateFlags;

namespace Game.Tests.Clients;

public sealed class ClientTests : LevelTest
{
    static readonly PatienceProfile _patience = new(0, 0, 10, 5, 5);

    IStation Table => Session.Targets;

    static OrderWishStep Order() => new([], 0, 1) { Timeout = _patience };

    /// <summary>Serves one wish after so many seconds of waiting.</summary>
    void Serve(Client guest, double waited)
    {
        var service = guest.CreateWishToken(Table);
        service.StartPatience(default(PatienceProfile), autoDispose: false);
        Play(waited);
        if (service.Wish.Result == null)
            service.Complete(new(WishStep.Outcome.Success));
        service.Dispose();
    }

    [Theory]
    [InlineData(new[] { 1.0 }, ClientMood.Happy, true)]
    [InlineData(new[] { 1.0, 12 }, ClientMood.Neutral, false)]
    [InlineData(new[] { 12.0, 1 }, ClientMood.Neutral, false)]
    [InlineData(new[] { 1.0, 30 }, ClientMood.Sad, false)]
    [InlineData(new[] { 30.0, 1 }, ClientMood.Neutral, false)]
    [InlineData(new[] { 30.0, 1, 1 }, ClientMood.Neutral, false)]
    public void Mood_follows_from_how_long_a_guest_waits(double[] waits, ClientMood mood, bool isPerfect)
    {
        StartLevel(seconds: 1000);
        var guest = AddGuest(Order(), Order(), Order(), new TableIdleWishStep());
        foreach (var waited in waits)
            Serve(guest, waited);
        Assert.Equal((mood, isPerfect), (guest.Mood.Value, guest.IsPerfectRun.Value));
    }

    [Fact]
    public void Too_long_a_wait_is_told_once_and_the_guest_goes_on()
    {
        StartLevel();
        var told = new List<string>();
        Events.OnClientWishCompleted.AddListener(done => told.Add($"{done.Wish.Result!.Outcome}, timed out: {done.Wish.Result.ServiceInfo.TimedOut}"));
        var guest = AddGuest(Order(), new TableIdleWishStep());
        var service = guest.CreateWishToken(Table);
        service.StartPatience(default(PatienceProfile), () => told.Add("the station hears first"));
        Play(20.1);
        Assert.Equal(["the station hears first", "Failed, timed out: True"], told);
        Assert.True(service.IsDisposed);
        Assert.NotEqual(0, guest.CurrentWishIndex);
        Assert.Equal("Disposed", Assert.Throws<InvalidOperationException>(service.PausePatience).Message);
    }

    [Fact]
    public void A_station_may_end_the_service_itself_when_patience_is_over()
    {
        StartLevel();
        var guest = AddGuest(Order(), new TableIdleWishStep());
        var service = guest.CreateWishToken(Table);
        service.StartPatience(default(PatienceProfile), service.Dispose);
        Play(20.1);
        Assert.Null(guest.Wishes[0].Result);
        Assert.NotEqual(0, guest.CurrentWishIndex);
    }

    [Fact]
    public void Endless_patience_shows_a_timer_that_never_ends()
    {
        StartLevel(seconds: 5000);
        var guest = AddGuest(new OrderWishStep([], 0, 1) { Timeout = PatienceProfile.Infinite }, new TableIdleWishStep());
        var service = guest.CreateWishToken(Table);
        var stretched = Modifiers.ApplyOvertime(service.Wish.Timeout, ModifierKind.Patience, haveCandy: false);
        service.StartPatience(PatienceProfile.Extend(stretched, 5));
        Play(100);
        Assert.Equal(PatiencePhase.Green, service.Wish.PatienceTimer!.Phase);
        Assert.True(service.Wish.ActiveTimer!.IsRunning);
    }

    [Fact]
    public void Patience_goes_as_fast_as_the_guests_time_and_can_be_refilled()
    {
        StartLevel();
        var guest = AddGuest(Order(), new TableIdleWishStep());
        var service = guest.CreateWishToken(Table);
        service.StartPatience(default(PatienceProfile));
        guest.SetTimeScale(0.5f);
        Play(24);
        Assert.Equal(PatiencePhase.Yellow, service.Wish.PatienceTimer!.Phase);
        Events.OnPatienceRefillRequest.Invoke();
        Play(0.1);
        Assert.Equal(PatiencePhase.Green, service.Wish.PatienceTimer.Phase);
        guest.SetTimeScale(0);
        Play(100);
        Assert.False(service.IsDisposed);
    }

    [Fact]
    public void Each_token_is_given_out_once_at_a_time()
    {
        StartLevel();
        var guest = AddGuest(Order(), Order());
        var (body, wish) = (guest.CreateViewToken(Table), guest.CreateWishToken(Table));
        Assert.Equal("View token already taken", Assert.Throws<InvalidOperationException>(() => guest.CreateViewToken(Table)).Message);
        Assert.Equal("Wish token already taken", Assert.Throws<InvalidOperationException>(() => guest.CreateWishToken(Table)).Message);
        wish.StartPatience(default(PatienceProfile));
        Assert.Equal("Timeout timer already set", Assert.Throws<InvalidOperationException>(() => wish.StartPatience(_patience)).Message);
        body.Dispose();
        wish.Dispose();
        Assert.NotSame(wish.Wish, guest.CreateWishToken(Table).Wish);
        Assert.Equal("Disposed", Assert.Throws<InvalidOperationException>(() => body.SetState(None)).Message);
        Assert.Equal("Disposed!", Assert.Throws<InvalidOperationException>(() => body.Wait(1)).Message);
    }

    [Fact]
    public void Who_has_a_guests_body_walks_him_and_says_what_he_does()
    {
        StartLevel();
        var guest = AddGuest(Order());
        guest.CreateWishToken(Table);
        var body = guest.CreateViewToken(Table);
        var told = new List<string>();
        body.MoveTo(new PlacementSlotPoint(new(1, 0, 0), FacingSide.Left), _ => told.Add("there"));
        body.Clicked += id => told.Add($"tap on {id}");
        body.Wait(2).Subscribe(_ => told.Add("two seconds later"));
        guest.View.ProcessClick();
        Play(0.5);
        Assert.Equal(FacingSide.Right, guest.View.LookDirection.Value);
        Play(1);
        Assert.Equal(FacingSide.Left, guest.View.LookDirection.Value);
        Play(1);
        Assert.Equal(["tap on guest", "there", "two seconds later"], told);

        body.SetStateFlag(HasOrder, true);
        body.SetStateFlag(Sitting, true);
        body.SetStateFlag(HasOrder, false);
        Assert.Equal(Sitting, guest.State.Value);
        body.MoveTo(Vector3.Zero, _ => told.Add("never"));
        body.Wait(1).Subscribe(_ => told.Add("never"));
        body.Dispose();
        Play(3);
        guest.View.ProcessClick();
        Assert.Equal((None, 3), (guest.State.Value, told.Count));
    }

    [Fact]
    public void A_group_walks_as_fast_as_its_leader()
    {
        StartLevel();
        var group = new ClientGroup("friends", ["first", "second"]);
        var leader = AddGuest("first", group, new TableIdleWishStep());
        var follower = AddGuest("second", group, new TableIdleWishStep());
        leader.View.VelocityByMood = [new(ClientMood.Neutral, 1), new(ClientMood.Sad, 3)];
        var wish = leader.CreateWishToken(Table);
        wish.CompleteAndRelease(new(WishStep.Outcome.Failed));
        Assert.Equal((3, 3), (leader.Velocity.Value, follower.Velocity.Value));
        Assert.Same(leader, follower.GroupLeader);
    }

    [Fact]
    public void A_guest_without_wishes_goes_and_tells_it()
    {
        StartLevel();
        var told = "";
        var guest = AddGuest(new LeaveWishStep());
        guest.OnDestroyed.AddListener(() => { told += "gone "; });
        Events.OnClientDestroyed.AddListener(gone => { told += gone.Client.Id; });
        Play(1.5);
        Assert.Equal("gone guest", told);
        Assert.False(guest.IsAlive());
    }

    [Fact]
    public void Freezing_effects_add_up_until_they_end()
    {
        var sum = new EffectSum();
        var (a, b) = (new Effect(0.3f), new Effect(0.5f));
        sum.Add(a);
        sum.Add(b);
        Assert.Equal(0.8f, sum.Value, 5);
        b.Strength.Dispose();
        Assert.Equal(0.3f, sum.Value, 5);
    }

    sealed class Effect(float strength) : IFreezeEffect
    {
        public readonly ReactiveValue<float> Strength = new(strength);

        public float Value => Strength.Value;

        public IDisposable Subscribe(IObserver<float> observer) => Strength.Subscribe(observer);
    }
}
