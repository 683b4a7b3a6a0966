using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine;
using Game.Level;

namespace Game.Tests.Level;

public sealed class TickSchedulerTests : GameTest
{
    readonly List<string> _ran = [];
    readonly TickScheduler _scheduler = new();

    [Fact]
    public void Due_work_runs_in_the_order_in_which_it_was_scheduled()
    {
        _scheduler.Schedule(TimeSpan.FromSeconds(5), () => _ran.Add("long"));
        _scheduler.Schedule(TimeSpan.FromSeconds(1), () => _ran.Add("short"));
        _scheduler.Schedule(TimeSpan.FromSeconds(-1), () => _ran.Add("at once"));
        _scheduler.Tick();
        Assert.Equal(["at once"], _ran);
        GameLoop.Play(6);
        Assert.Equal(["at once"], _ran);
        _scheduler.Tick();
        Assert.Equal(["at once", "long", "short"], _ran);
    }

    [Fact]
    public void Work_that_comes_during_a_tick_runs_in_it()
    {
        var patient = new MainThreadTickScheduler();
        foreach (var scheduler in new[] { _scheduler, patient })
        {
            scheduler.Schedule(() => scheduler.Schedule(() => _ran.Add(scheduler.GetType().Name)));
            scheduler.Tick();
        }
        Assert.Equal([nameof(TickScheduler)], _ran);
        patient.Tick();
        Assert.Equal([nameof(TickScheduler), nameof(MainThreadTickScheduler)], _ran);
    }

    [Fact]
    public void Cancelled_work_does_not_run_and_keeps_nobody_waiting()
    {
        IDisposable second = null!;
        _scheduler.Schedule(() => second.Dispose());
        second = _scheduler.Schedule(() => _ran.Add("second"));
        _scheduler.Schedule(() => _ran.Add("third"));
        _scheduler.Tick();
        second.Dispose();
        Assert.Equal(["third"], _ran);
    }

    [Fact]
    public void Delivered_values_come_after_scheduled_work_and_before_their_end()
    {
        var (numbers, words) = (new Subject<int>(), new Subject<string>());
        words.DeliverOn(_scheduler).Subscribe(_ran.Add, () => _ran.Add("no more words"));
        numbers.DeliverOn(_scheduler).Subscribe(number => _ran.Add($"{number}"), () => _ran.Add("no more numbers"));
        words.OnNext("a");
        numbers.OnNext(1);
        words.OnNext("b");
        words.OnCompleted();
        numbers.OnCompleted();
        _scheduler.Schedule(() => _ran.Add("work"));
        Assert.Empty(_ran);
        _scheduler.Tick();
        Assert.Equal(["work", "a", "b", "no more words", "1", "no more numbers"], _ran);
    }

    [Fact]
    public void A_failure_stops_nobody_else()
    {
        using var _ = _scheduler.Subscribe(_ => throw new InvalidOperationException("first"));
        _scheduler.Schedule(() => throw new InvalidOperationException("second"));
        _scheduler.Schedule(() => _ran.Add("third"));
        _scheduler.Tick();
        _scheduler.Tick();
        Assert.Equal(["third"], _ran);
        Assert.Equal(2, Errors.Count);
    }

    [Fact]
    public void Streams_of_the_library_can_use_it()
    {
        Observable.Return(1, _scheduler).Delay(TimeSpan.FromSeconds(1), _scheduler).Subscribe(_ => _ran.Add("later"));
        _scheduler.Tick();
        GameLoop.Play(2);
        _scheduler.Tick();
        Assert.Equal(["later"], _ran);
    }

    [Fact]
    public void A_disposed_scheduler_refuses_work()
    {
        _scheduler.Schedule(() => _ran.Add("never"));
        _scheduler.Dispose();
        _scheduler.Tick();
        Assert.Empty(_ran);
        Assert.Equal("Scheduler is disposed", Assert.Throws<ObjectDisposedException>(() => _scheduler.Schedule(() => { })).Message);
    }
}
