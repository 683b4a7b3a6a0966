/*
 * Checks when scheduled actions run, above all when a clock is set back or when actions change the
 * schedule while it is being worked through. Most of the tests use SetClock, whose time is set by
 * hand and whose actions wait in a real DueActionQueue. Nothing runs when the time is set: a due
 * action is called only by the next Tick, and Tell records its name in _told. The last tests use
 * LocalGameClock, which takes its time from the game's frames and the calendar.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Clocks;

public sealed class ClockTests : FrameworkTest
{
    static readonly DateTime Noon = new(2031, 5, 4, 12, 0, 0);

    /// <summary>A clock that a test can set.</summary>
    sealed class SetClock : IGameClock
    {
        readonly DueActionQueue _queue;

        /// <summary>
        /// The queue gets a function and not a time, so it sees each change of Now, even one in the
        /// middle of a tick.
        /// </summary>
        public SetClock() => _queue = new(() => Now);

        /// <summary>Passes from one question to the next, as on a real clock.</summary>
        public TimeSpan Delay { get; init; }

        /// <summary>
        /// Reading moves the time on by Delay, which is zero unless a test sets it.
        /// </summary>
        public DateTime Now { get => field += Delay; set; } = Noon;
        public TimeSpan DebugOffset => default;
        public void AddDebugDays(int days) { }
        public void AddDebugHours(int hours) { }
        public void ResetDebugOffset() { }
        public IDisposable Schedule(DateTime due, Action action) => _queue.Schedule(due, action);
        public void Clear() => _queue.Clear();
        public void Tick() => _queue.Tick();
    }

    readonly SetClock _clock = new();
    readonly List<string> _told = [];

    Action Tell(string what) => () => _told.Add(what);

    [Fact]
    public void Actions_run_in_the_order_of_their_time_and_not_before_it()
    {
        // The past action is scheduled last but runs first, because the due time decides; the two
        // with equal times keep the order in which they were scheduled.
        _clock.Schedule(Noon.AddSeconds(2), Tell("late"));
        _clock.Schedule(Noon, Tell("now"));
        _clock.Schedule(Noon, Tell("now too"));
        _clock.Schedule(Noon.AddDays(-1), Tell("past"));
        _clock.Tick();
        Assert.Equal(["past", "now", "now too"], _told);
        _clock.Now = Noon.AddSeconds(2);
        _clock.Tick();
        Assert.Equal(["past", "now", "now too", "late"], _told);
    }

    [Fact]
    public void An_action_can_call_off_the_next_one()
    {
        IDisposable? second = null;
        // The handle is assigned after this action is scheduled, which works because the action
        // reads the variable only when it runs. Two ticks are allowed for the third action to be
        // reached.
        _clock.Schedule(Noon, () => second!.Dispose());
        second = _clock.Schedule(Noon, Tell("second"));
        _clock.Schedule(Noon, Tell("third"));
        _clock.Tick();
        _clock.Tick();
        Assert.Equal(["third"], _told);
    }

    [Fact]
    public void An_action_that_takes_itself_out_leaves_the_others_for_the_next_tick()
    {
        IDisposable? self = null;
        self = _clock.Schedule(Noon, () => self!.Dispose());
        _clock.Schedule(Noon, Tell("other"));
        // Disposing its own handle ends the round of this tick, so the other action has to wait
        // for the next one, but it is not lost.
        _clock.Tick();
        Assert.Empty(_told);
        _clock.Tick();
        Assert.Equal(["other"], _told);
    }

    [Fact]
    public void An_action_that_fails_does_not_hold_up_the_others()
    {
        _clock.Schedule(Noon, () => throw new InvalidOperationException("broken"));
        _clock.Schedule(Noon, Tell("other"));
        _clock.Tick();
        // The second tick also shows that the failed action is not tried again: there is still
        // just one error.
        _clock.Tick();
        Assert.Equal(["other"], _told);
        Assert.Single(Errors);
    }

    [Fact]
    public void A_periodic_action_runs_until_it_is_called_off_even_by_itself()
    {
        IDisposable? handle = null;
        // SetClock has no SchedulePeriodic of its own; the interface supplies it, hence the cast.
        handle = ((IGameClock)_clock).SchedulePeriodic(TimeSpan.FromMinutes(1), () =>
        {
            _told.Add("tick");
            if (_told.Count == 3)
                handle!.Dispose();
        });
        for (var i = 0; i < 10; i++)
        {
            _clock.Now += TimeSpan.FromMinutes(1);
            _clock.Tick();
        }
        Assert.Equal(3, _told.Count);
    }

    [Fact]
    public void Whoever_waits_when_the_clock_is_set_back_looks_at_the_new_time()
    {
        ((IGameClock)_clock).SchedulePeriodic(TimeSpan.FromMinutes(1), Tell("minute"));
        _clock.Now += TimeSpan.FromMinutes(1);
        _clock.Tick();
        _clock.Schedule(Noon.AddDays(1), Tell("tomorrow"));
        // Both waiting actions are called once by the next tick although neither is due by the new
        // time, so that they can look at it. The periodic one then counts its minute from the new
        // time, and the second tick adds nothing.
        _clock.Now = Noon.AddYears(-1);
        _clock.Tick();
        _clock.Tick();
        Assert.Equal(["minute", "minute", "tomorrow"], _told);
        _clock.Now += TimeSpan.FromMinutes(1);
        _clock.Tick();
        Assert.Equal(["minute", "minute", "tomorrow", "minute"], _told);
    }

    [Fact]
    public void Whoever_goes_on_waiting_after_the_clock_was_set_back_is_not_called_again_at_once()
    {
        // Since each look at the clock gives a slightly later time, an action that schedules
        // itself again does so later than its tick began. That must not be taken for another
        // waiting action to be called at once.
        var clock = new SetClock { Delay = TimeSpan.FromMicroseconds(1) };
        foreach (var name in (string[])["race", "league"])
            WaitForMidnight(name);
        clock.Now = Noon.AddHours(-1);
        clock.Tick();
        clock.Tick();
        Assert.Equal(["race", "league"], _told);

        void WaitForMidnight(string name) => clock.Schedule(Noon.Date.AddDays(1), () =>
        {
            _told.Add(name);
            // Throws before scheduling again, which breaks the chain should the actions call each
            // other up endlessly.
            Assert.True(_told.Count < 10);
            WaitForMidnight(name);
        });
    }

    [Fact]
    public void A_clock_set_back_before_its_first_tick_is_noticed_though_one_action_calls_off_the_next()
    {
        // The last tick was at 12:00 and the actions are scheduled at 14:00, so 13:00 is a step
        // back only against the time of scheduling, not against the last tick.
        _clock.Tick();
        _clock.Now += TimeSpan.FromHours(2);
        IDisposable? second = null;
        _clock.Schedule(Noon.AddDays(1), () => second!.Dispose());
        second = _clock.Schedule(Noon.AddDays(2), Tell("second"));
        _clock.Schedule(Noon.AddDays(3), Tell("third"));
        _clock.Now = Noon.AddHours(1);
        _clock.Tick();
        _clock.Tick();
        Assert.Equal(["third"], _told);
    }

    [Fact]
    public void A_periodic_action_that_clears_the_clock_is_gone_too()
    {
        ((IGameClock)_clock).SchedulePeriodic(TimeSpan.FromMinutes(1), () =>
        {
            _told.Add("restart");
            // Clearing from inside the action must also prevent its next round from being
            // scheduled.
            _clock.Clear();
        });
        for (var i = 0; i < 3; i++)
        {
            _clock.Now += TimeSpan.FromMinutes(1);
            _clock.Tick();
        }
        Assert.Equal(["restart"], _told);
    }

    [Fact]
    public void A_clock_follows_the_frames_of_a_game_that_is_stepped()
    {
        var clock = new LocalGameClock();
        Calendar.Start = DateTime.SpecifyKind(Noon, DateTimeKind.Utc);
        clock.Schedule(clock.Now.AddHours(1), Tell("an hour"));
        // 59 frames of 60 seconds stop one minute short of the due time.
        for (var i = 0; i < 59; i++)
            GameLoop.Tick(60);
        clock.Tick();
        Assert.Equal((Noon.AddMinutes(59), 0), (clock.Now, _told.Count));
        GameLoop.Tick(60);
        clock.Tick();
        Assert.Equal(["an hour"], _told);
    }

    [Fact]
    public void A_day_more_on_the_device_clock_lies_safely_behind_midnight()
    {
        var clock = new LocalGameClock();
        clock.AddDebugDays(1);
        Assert.Equal(new TimeSpan(1, 0, 0, 10), clock.DebugOffset);
        clock.ResetDebugOffset();
        Assert.Equal(TimeSpan.Zero, clock.DebugOffset);
    }
}
