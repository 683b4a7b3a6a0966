using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class TimeEventTests : ToolkitTest
{
    readonly List<string> _heard = [];

    public TimeEventTests() => GameLoop.Tick(1);

    [Fact]
    public void A_timer_is_over_when_its_seconds_have_passed()
    {
        var timer = new TimeEvent(1);
        GameLoop.Tick(1);
        Assert.False(timer.IsCompleted);

        GameLoop.Tick(0.001);
        Assert.True(timer.IsCompleted);
    }

    [Fact]
    public void A_fixed_timer_of_no_length_is_over_at_the_next_step()
    {
        var timer = new FixedTimeEvent(0);
        timer.DoJob(() => _heard.Add("tick"), () => _heard.Add("done"));

        GameLoop.Tick(0.02);
        GameLoop.Tick(0.02);

        Assert.Equal(["tick", "done"], _heard);
    }

    [Fact]
    public void A_phased_timer_tells_how_far_it_is()
    {
        var phases = new List<float>();
        var timer = new PhasedTimeEvent(2);
        timer.DoJob(phases.Add, () => _heard.Add("done"));

        GameLoop.Tick(0.5);
        GameLoop.Tick(1);
        GameLoop.Tick(0.501);
        GameLoop.Tick(1);

        Assert.Equal([0.25f, 0.75f, 1], phases);
        Assert.Equal(["done"], _heard);
        Assert.Equal(1, new PhasedTimeEvent(0f).Phase);
    }

    [Fact]
    public void A_failing_tick_does_not_keep_a_timer_from_its_end()
    {
        new TimeEvent(0).DoJob(() => throw new InvalidOperationException("broken"), () => _heard.Add("done"));

        GameLoop.Tick(0.02);

        Assert.Equal(["done"], _heard);
        Assert.Equal(["InvalidOperationException: broken"], Texts);
    }

    [Fact]
    public void A_tick_may_stop_any_timer_and_start_others()
    {
        var first = Start("first");
        var second = Start("second");
        Start("third");
        Start("stopper", () =>
        {
            first.Dispose();
            second.Dispose();
            if (_heard.Count == 1)
                Start("late");
        });

        GameLoop.Tick(0.02);
        Assert.Equal(["stopper", "third"], _heard);

        GameLoop.Tick(0.02);
        Assert.Equal(["stopper", "third", "late", "stopper", "third"], _heard);
        Assert.Empty(Logged);
    }

    [Fact]
    public void A_timer_stopped_by_its_own_tick_is_not_done()
    {
        IDisposable run = null!;
        run = new TimeEvent(0).DoJob(() => run.Dispose(), () => _heard.Add("done"));

        GameLoop.Tick(0.02);
        run.Dispose();

        Assert.Empty(_heard);
    }

    [Fact]
    public void Running_clocks_and_timers_allocate_nothing()
    {
        int ticks = 0;
        _ = new TimeTools();
        for (int i = 0; i < 10; i++)
        {
            new TimeEvent(1000).DoJob(() => ticks++, null);
            new PhasedTimeEvent(1000).DoJob(_ => ticks++, null);
            new FixedTimeEvent(1000).DoJob(() => ticks++, null);
        }

        Assert.Equal(0, AllocatedBytes(() =>
        {
            TimeTools.TimerFixedUpdate();
            TimeTools.TimerUpdate();
        }));
        Assert.Equal(4 * 30, ticks);
    }

    IDisposable Start(string name, Action? then = null) => new TimeEvent(10).DoJob(() =>
    {
        _heard.Add(name);
        then?.Invoke();
    }, null);
}
