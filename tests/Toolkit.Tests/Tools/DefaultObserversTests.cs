/*
 * Exercises DefaultObservers<int>, which pushes a value to its subscribers in the order they
 * subscribed, and looks at failures and changes that happen in the middle of a push. Observers
 * made by the Subscribe helper append their name and the value to _heard, so one list shows who
 * was called, with what and in which order. The helper's optional callback runs inside the push,
 * which lets a test dispose, subscribe or push again from within.
 */
using System.Reactive;
using System.Reactive.Disposables;
using Varnholt.Tools.Rx;

namespace Toolkit.Tests.Tools;

public class DefaultObserversTests : ToolkitTest
{
    readonly DefaultObservers<int> _observers = new();
    readonly List<string> _heard = [];

    [Fact]
    public void A_failing_observer_is_logged_told_and_dropped_and_the_others_go_on()
    {
        Subscribe("A");
        // This observer has its own error handler, so after the throw it hears "broken" through
        // OnError. It is then dropped, which is why the second push yields just A2 and C2.
        _observers.Subscribe(
            Observer.Create<int>(_ => throw new InvalidOperationException("broken"), e => _heard.Add(e.Message)), false, 0);
        Subscribe("C");

        _observers.Invoke(1);
        _observers.Invoke(2);

        Assert.Equal(["A1", "broken", "C1", "A2", "C2"], _heard);
        Assert.Equal("InvalidOperationException: broken", Assert.Single(Texts));
    }

    [Fact]
    public void An_observer_that_throws_its_error_on_does_not_stop_the_push()
    {
        // Without an error handler, Observer.Create rethrows what OnError receives. The push
        // therefore meets a second exception from the same observer and must still reach B, with
        // one log entry in total.
        _observers.Subscribe(Observer.Create<int>(_ => throw new InvalidOperationException("broken")), false, 0);
        Subscribe("B");

        _observers.Invoke(1);
        _observers.Invoke(2);

        Assert.Equal(["B1", "B2"], _heard);
        Assert.Single(Logged);
    }

    [Fact]
    public void Who_fails_on_the_current_value_is_not_subscribed()
    {
        // With emitOnSubscribe the value 1 is delivered inside Subscribe itself, so the failure
        // happens before there is a subscription to hand back.
        var subscription = _observers.Subscribe(
            Observer.Create<int>(_ => throw new InvalidOperationException()), emitOnSubscribe: true, 1);

        Assert.Same(Disposable.Empty, subscription);
        Assert.True(_observers.IsEmpty());
        Assert.Single(Logged);
    }

    [Fact]
    public void Subscriptions_may_end_during_a_push()
    {
        IDisposable own = null!, next = null!, later = null!;
        // A removes itself, its direct neighbour B and the later D while the push stands at A. C
        // and E must be neither skipped nor called twice, so the first push gives A1, C1, E1.
        own = Subscribe("A", () =>
        {
            own.Dispose();
            next.Dispose();
            later.Dispose();
        });
        next = Subscribe("B");
        Subscribe("C");
        later = Subscribe("D");
        Subscribe("E");

        _observers.Invoke(1);
        _observers.Invoke(2);

        Assert.Equal(["A1", "C1", "E1", "C2", "E2"], _heard);
    }

    [Fact]
    public void Who_subscribes_during_a_push_gets_that_value_too()
    {
        bool isFirst = true;
        Subscribe("A", () =>
        {
            if (isFirst)
                _observers.Subscribe(Observer.Create<int>(v => _heard.Add($"B{v}")), emitOnSubscribe: true, 1);
            isFirst = false;
        });

        _observers.Invoke(1);

        // B hears 1 twice: once from emitOnSubscribe, and once more when the running push arrives
        // at the newly added end of the list.
        Assert.Equal(["A1", "B1", "B1"], _heard);
    }

    [Fact]
    public void A_value_changed_during_a_push_reaches_those_behind_as_changed()
    {
        int value = 1;
        Subscribe("A", () =>
        {
            // The nested Invoke calls A again with 2, and this check ends the recursion. The order
            // is A1, then A2 and B2 from the inner push, then B2 from the outer one, which hands B
            // the current value instead of the outdated 1.
            if (value != 1)
                return;
            value = 2;
            _observers.Invoke(value);
        });
        Subscribe("B");

        _observers.Invoke(value);

        Assert.Equal(["A1", "A2", "B2", "B2"], _heard);
    }

    [Fact]
    public void It_is_empty_when_everybody_left()
    {
        var a = Subscribe("A");
        var b = Subscribe("B");
        Assert.False(_observers.IsEmpty());

        a.Dispose();
        // A repeated Dispose must not upset the bookkeeping that IsEmpty relies on.
        a.Dispose();
        b.Dispose();

        Assert.True(_observers.IsEmpty());
    }

    [Fact]
    public void A_push_allocates_nothing()
    {
        long sum = 0;
        var observer = Observer.Create<int>(v => sum += v);
        for (int i = 0; i < 10; i++)
            _observers.Subscribe(observer, false, 0);

        Assert.Equal(0, AllocatedBytes(() => _observers.Invoke(1)));
        // One push adds 10, one for each subscription, so 40 means that AllocatedBytes ran the
        // action four times. Changing its number of runs changes this sum.
        Assert.Equal(40, sum);
    }

    IDisposable Subscribe(string name, Action? then = null) =>
        _observers.Subscribe(Observer.Create<int>(value =>
        {
            _heard.Add($"{name}{value}");
            then?.Invoke();
        }), false, 0);
}
