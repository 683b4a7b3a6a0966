/*
 * Pins down the contract of event channels: in which order subscribers are told, what happens when
 * the list changes or a subscriber fails in the middle of an event, and how a subscription ends.
 * Most tests subscribe lambdas that write to a shared list, raise the event one or more times and
 * compare the list with the expected sequence. The channel and the list are fields, and xUnit
 * makes a new instance for each test, so nothing carries over. Two tests use a named event and the
 * engine's own start and stop events instead.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Events;

public sealed class EventChannelTests : FrameworkTest
{
    sealed class Args(int value) : IEventArgs
    {
        public int Value { get; } = value;
    }

    /// <summary>
    /// Serves both as an owner, whose scene object can be switched off or destroyed, and as the
    /// target of a method group, by which the channel recognises one and the same subscriber.
    /// </summary>
    sealed class Listener : Behaviour
    {
        public int Heard;

        public void Hear() => Heard++;
    }

    readonly EventChannel<Args> _channel = new("test");
    readonly List<string> _told = [];

    /// <summary>
    /// Order flags can be combined, and the earliest wins: First with Last gives First. Without an
    /// order flag the result is Normal, and the flag about inactive owners does not change that.
    /// </summary>
    [Theory]
    [InlineData(EventSubscribeFlags.None, EventOrder.Normal)]
    [InlineData(EventSubscribeFlags.IgnoreEventsOnInactiveOwner, EventOrder.Normal)]
    [InlineData(EventSubscribeFlags.SetOrderLast, EventOrder.Last)]
    [InlineData(EventSubscribeFlags.SetOrderAfterNormal | EventSubscribeFlags.SetOrderLast, EventOrder.AfterNormal)]
    [InlineData(EventSubscribeFlags.SetOrderBeforeNormal | EventSubscribeFlags.SetOrderAfterNormal, EventOrder.BeforeNormal)]
    [InlineData(EventSubscribeFlags.SetOrderFirst | EventSubscribeFlags.SetOrderLast, EventOrder.First)]
    public void The_earliest_order_that_a_subscriber_asks_for_counts(EventSubscribeFlags flags, EventOrder expected) =>
        Assert.Equal(expected, new ActionEventHandler(() => { }, flags).Order);

    [Fact]
    public void Subscribers_are_told_by_their_order_and_then_by_their_arrival()
    {
        EventSubscribeFlags[] orders =
        [
            EventSubscribeFlags.None, EventSubscribeFlags.SetOrderLast, EventSubscribeFlags.SetOrderFirst,
            EventSubscribeFlags.SetOrderAfterNormal, EventSubscribeFlags.SetOrderBeforeNormal,
        ];
        for (var round = 1; round <= 2; round++)
        {
            // A copy for each round is needed because the lambdas run after the loop. They would
            // share the loop variable itself and would all write 3.
            var number = round;
            foreach (var order in orders)
                _channel.AddListener(() => _told.Add($"{order} {number}"), order);
        }
        // Added after the others, and post before pre, to show that these two channels get their
        // place by what they are and not by arrival.
        _channel.PostChannel.AddListener(() => _told.Add("post"));
        _channel.PreChannel.AddListener(() => _told.Add("pre"));

        _channel.Invoke(new(1));

        Assert.Equal(["pre", "SetOrderFirst 1", "SetOrderFirst 2", "SetOrderBeforeNormal 1", "SetOrderBeforeNormal 2", "None 1", "None 2",
            "SetOrderAfterNormal 1", "SetOrderAfterNormal 2", "SetOrderLast 1", "SetOrderLast 2", "post"], _told);
    }

    [Fact]
    public void A_subscriber_that_comes_during_an_event_hears_only_the_next_one()
    {
        _channel.AddListener(() =>
        {
            _channel.AddListener(() => _told.Add("late"), EventSubscribeFlags.SetOrderLast);
            _channel.AddListener(() => _told.Add("early"), EventSubscribeFlags.SetOrderFirst);
            // Returning true ends this subscription, so the late and the early one are added just
            // once. Both stay silent in the running event, even the one ordered last, whose turn
            // would still have come.
            return true;
        });
        _channel.AddListener(() => _told.Add("old"));

        _channel.Invoke(new(1));
        Assert.Equal(["old"], _told);
        _channel.Invoke(new(2));
        Assert.Equal(["old", "early", "old", "late"], _told);
    }

    [Fact]
    public void A_subscriber_that_is_removed_before_its_turn_is_not_told()
    {
        // Declared ahead because the first subscriber needs the handle of the second, which exists
        // only afterwards; the lambda reads it when the event is raised. The second event disposes
        // it once more, which must do no harm.
        IDisposable? second = null;
        _channel.AddListener(() => second!.Dispose());
        second = _channel.AddListener(() => _told.Add("second"));
        _channel.AddListener(() => _told.Add("third"));

        _channel.Invoke(new(1));
        _channel.Invoke(new(2));

        Assert.Equal(["third", "third"], _told);
    }

    [Fact]
    public void Emptying_the_channel_ends_the_event_that_is_being_told()
    {
        _channel.AddListener(() =>
        {
            // This removes the running subscriber as well, so the second event reaches only "new".
            _channel.RemoveAllListeners();
            _channel.AddListener(() => _told.Add("new"));
        });
        _channel.AddListener(() => _told.Add("old"));

        _channel.Invoke(new(1));
        Assert.Empty(_told);
        _channel.Invoke(new(2));
        Assert.Equal(["new"], _told);
    }

    [Fact]
    public void A_subscriber_that_fails_is_dropped_and_the_others_are_told()
    {
        _channel.AddListener(() => throw new InvalidOperationException("broken"));
        _channel.AddListener(args => _told.Add($"{args.Value}"));

        _channel.Invoke(new(1));
        _channel.Invoke(new(2));

        Assert.Equal(["1", "2"], _told);
        // Two events but a single error: the failing subscriber is detached at its first exception
        // and is not called again.
        Assert.Single(Errors, e => e.Contains("Event detached by exception!"));
    }

    [Fact]
    public void An_event_that_raises_itself_is_refused_once_and_goes_on()
    {
        // The inner call is refused with an error and its value 2 reaches nobody, while the outer
        // event carries on to the next subscriber with 1.
        _channel.AddListener(() => _channel.Invoke(new(2)));
        _channel.AddListener(args => _told.Add($"{args.Value}"));

        _channel.Invoke(new(1));

        Assert.Equal(["1"], _told);
        Assert.Contains(Errors, e => e.Contains("Double event invoke detected: test"));
    }

    [Fact]
    public void An_owner_that_is_switched_off_hears_nothing_only_if_it_wants_so()
    {
        var owner = new SceneObject().Add<Listener>();
        _channel.AddListener(owner, () => _told.Add("always"));
        _channel.AddListener(owner, () => _told.Add("active"), EventSubscribeFlags.IgnoreEventsOnInactiveOwner);
        owner.SceneObject.SetActive(false);

        // Three events meet three conditions of the owner. Switched off, only the subscription
        // without the flag is told; switched on, both are; destroyed, neither is.
        _channel.Invoke(new(1));
        owner.SceneObject.SetActive(true);
        _channel.Invoke(new(2));
        owner.SceneObject.DestroyNow();
        _channel.Invoke(new(3));

        Assert.Equal(["always", "always", "active"], _told);
    }

    [Fact]
    public void One_object_can_ask_to_be_subscribed_only_once()
    {
        var (one, other) = (new SceneObject().Add<Listener>(), new SceneObject().Add<Listener>());
        // Three requests for the same target leave one subscription, so one event counts once. The
        // other listener is a different target and keeps its own, also when the first is removed
        // by its object.
        for (var i = 0; i < 3; i++)
            _channel.AddListener(one.Hear, EventSubscribeFlags.OneSubscriberFromOneTarget);
        _channel.AddListener(other.Hear, EventSubscribeFlags.OneSubscriberFromOneTarget);

        _channel.Invoke(new(1));
        _channel.RemoveListener(one);
        _channel.Invoke(new(2));

        Assert.Equal((1, 2), (one.Heard, other.Heard));
    }

    [Fact]
    public void A_subscription_ends_once_whoever_ends_it()
    {
        var handle = _channel.AddListener(() => true);
        _channel.Invoke(new(1));
        Assert.True(handle.IsDisposed);

        _channel.AddListener(() => _told.Add("other"));
        // The handle is already spent, since its subscriber returned true. Disposing it again must
        // not touch the subscription added after it.
        handle.Dispose();
        handle.Dispose();
        _channel.Invoke(new(2));
        Assert.Equal(["other"], _told);
    }

    [Fact]
    public void Subscriptions_of_destroyed_owners_do_not_pile_up()
    {
        var references = new List<WeakReference>();
        for (var i = 0; i < 100; i++)
            references.Add(SubscribeAndDestroy());
        GC.Collect();
        // The channel is not raised here, so dead subscriptions have to be cleared by subscribing
        // or destroying alone. Up to 20 of 100 may remain, which leaves room for clearing in
        // batches.
        Assert.InRange(references.Count(r => r.IsAlive), 0, 20);
    }

    /// <summary>
    /// Kept in a method of its own so that no local variable of the test holds the owner while the
    /// garbage collector runs.
    /// </summary>
    WeakReference SubscribeAndDestroy()
    {
        var owner = new SceneObject().Add<Listener>();
        _channel.AddListener(owner, owner.Hear);
        owner.SceneObject.DestroyNow();
        return new(owner);
    }

    [Fact]
    public void Events_without_data_hand_over_the_empty_argument()
    {
        CoreEventArgs.EmptyArgs? heard = null;
        var named = new NamedEvent("named");
        named.AddListener(args => heard = args);
        named.Invoke();
        Assert.Same(CoreEventArgs.Empty, heard);
    }

    [Fact]
    public void Who_subscribes_after_the_start_of_the_engine_is_told_at_once_until_it_stops()
    {
        var started = CoreHub.Events.OnGameEngineInitialize;
        started.AddListener(() => _told.Add("before"));
        Assert.Empty(_told);
        started.Invoke();
        started.AddListener(() => throw new InvalidOperationException("broken"));
        // Subscribing within a subscriber that is being told at once works as well: "within" is
        // written before the outer call returns, and so before "after".
        started.AddListener(() => started.AddListener(() => _told.Add("within")));
        started.AddListener(() => _told.Add("after"));
        Assert.Equal(["before", "within", "after"], _told);

        CoreHub.Events.OnGameEngineStop.Invoke();
        started.AddListener(() => _told.Add("too late"));
        Assert.Equal(["before", "within", "after"], _told);
        // The last word of an error text is the message of its exception, so this shows that only
        // the thrown one was logged.
        Assert.Equal(["broken"], Errors.Select(e => e.Split(' ')[^1]));
    }

    [Fact]
    public void Telling_an_event_allocates_nothing()
    {
        var count = 0;
        for (var i = 0; i < 10; i++)
            _channel.AddListener(_ => count++);
        // Made beforehand so that the argument itself is not counted as an allocation of the
        // event.
        var args = new Args(1);
        Assert.Equal(0, AllocatedBytes(() => _channel.Invoke(args)));
    }
}
