/*
 * Checks the TimeController: delayed callbacks, work handed between threads, routines and the tick
 * of each second. The controller does its work while frames are played, so a test registers
 * something, plays frames and reads what was recorded in _told. Work on other threads takes an
 * unknown time, and those tests play frames until a result shows instead of counting them.
 */
using System.Collections;
using System.Threading;
using Engine;
using SVCore;

namespace Framework.Tests.Clocks;

public sealed class TimeControllerTests : FrameworkTest
{
    readonly TimeController _time;
    readonly List<string> _told = [];

    public TimeControllerTests() => _time = TimeController.Instance;

    Action Tell(string what) => () => _told.Add(what);

    [Fact]
    public void Delays_count_on_the_clock_that_was_chosen()
    {
        _time.AddCallback(0.1f, Tell("game"));
        _time.AddCallback(0.1f, Tell("real"), realtime: true);
        var removed = _time.AddCallback(0.1f, Tell("removed"));
        _time.RemoveCallback(removed);
        // With the scale at 0 only the real-time callback can come due. The other keeps waiting
        // and arrives once the scale is 1 again; the removed one never does.
        Time.Scale = 0;
        PlayFrames(10);
        Assert.Equal(["real"], _told);
        Time.Scale = 1;
        PlayFrames(10);
        Assert.Equal(["real", "game"], _told);
    }

    [Fact]
    public void An_action_that_is_due_at_once_runs_after_the_one_that_asked_for_it()
    {
        // The inner callback is added while the due ones are being run, and must still come in
        // this same frame, in spite of the failing one registered before it.
        _time.AddCallback(0, () => _time.AddCallback(0, Tell("second")));
        _time.AddCallback(0, () => throw new InvalidOperationException("broken"));
        PlayFrames(1);
        Assert.Equal(["second"], _told);
        Assert.Contains(Errors, e => e.Contains("Exception in delayed func: "));
    }

    [Fact]
    public void Work_of_other_threads_arrives_on_the_main_thread()
    {
        var main = Environment.CurrentManagedThreadId;
        _time.CallFromMainThread(Tell("at once"));
        Assert.Equal(["at once"], _told);

        var arrived = 0;
        // The first function runs on a worker thread, the second gets its result on the main
        // thread. The 0 in arrived means "not yet", as no managed thread has that id.
        _time.RunInThreadPool(() => Environment.CurrentManagedThreadId, worker =>
        {
            Assert.NotEqual(main, worker);
            arrived = Environment.CurrentManagedThreadId;
        });
        PlayUntil(() => arrived != 0);
        Assert.Equal(main, arrived);
    }

    /// <summary>The game is made by one thread while the window is opened by another, which then runs the frames.</summary>
    [Fact]
    public void The_main_thread_is_the_one_that_runs_the_frames_whoever_made_the_controller()
    {
        // After the reset the loader is the first to ask for the controller. It ends before this
        // thread enters as the main thread, and then an action called from here must run at once,
        // without a frame.
        GameLoop.Reset();
        var loader = new Thread(() =>
        {
            MainThread.Enter();
            TimeController.Instance.CallFromMainThread(Tell("loader"));
        });
        loader.Start();
        loader.Join();
        MainThread.Enter();
        TimeController.Instance.CallFromMainThread(Tell("window"));
        Assert.Equal(["loader", "window"], _told);
    }

    [Fact]
    public void Routines_can_start_and_end_others_with_their_own_steps()
    {
        IEnumerator Say(string text)
        {
            _told.Add(text);
            yield break;
        }
        IEnumerator Outer()
        {
            _time.RunRoutine(Say("inner"));
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                // Removing a routine that was never started must do no harm. This block runs when
                // the outer routine is removed from outside, and what it starts then must still
                // get its step.
                _time.RemoveRoutine(Say("nobody"));
                _time.RunRoutine(Say("last"));
            }
        }
        IEnumerator Regret()
        {
            // A routine started and removed within another one's step never takes a step of its
            // own.
            _time.RemoveRoutine(_time.RunRoutine(Say("nothing")));
            yield break;
        }
        _time.RunRoutine(Regret());
        var outer = _time.RunRoutine(Outer());
        PlayFrames(2);
        Assert.Equal(["inner"], _told);
        _time.RemoveRoutine(outer);
        PlayFrames(2);
        Assert.Equal(["inner", "last"], _told);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_job_that_fails_on_its_thread_is_logged_and_the_game_goes_on()
    {
        // The log is the only sign that the job has ended, so its length is noted first. Two more
        // frames give the result callback a chance to come, which it must not.
        var before = Logged.Count;
        _time.RunInThreadPool<int>(() => throw new InvalidOperationException("broken"), _ => _told.Add("done"));
        PlayUntil(() => Logged.Count > before);
        PlayFrames(2);
        Assert.Empty(_told);
        Assert.Contains(Errors, e => e.Contains("broken"));
    }

    [Theory]
    [InlineData(2, "done")]
    [InlineData(20, "timeout")]
    public void Work_either_ends_in_time_or_not(int framesNeeded, string outcome)
    {
        // 2 frames are about 0.03 s and within the limit of 0.1 s, 20 frames are about 0.33 s and
        // beyond it. The 40 frames cover both, so a late "done" after the timeout would show.
        _time.CallWithTimeout(done => _time.AddCallback(framesNeeded / 60f, done), 0.1f, Tell("done"), Tell("timeout"));
        PlayFrames(40);
        Assert.Equal([outcome], _told);
    }

    [Fact]
    public void Routines_run_without_an_object_of_ones_own()
    {
        IEnumerator Count(string name)
        {
            for (var i = 0; ; i++)
            {
                _told.Add($"{name}{i}");
                yield return null;
            }
        }
        var (a, b) = (Count("a"), Count("b"));
        _time.RunRoutine(a);
        _time.RunRoutine(b);
        // Having been started, b has still taken its first step: b0 is told, b1 is not.
        _time.RemoveRoutine(b);   // started and stopped in the same frame
        PlayFrames(2);
        _time.RemoveRoutine(a);
        PlayFrames(3);
        Assert.Equal(["a0", "b0", "a1"], _told);
    }

    [Fact]
    public void The_tick_of_a_second_never_comes_twice_in_a_frame()
    {
        var ticks = 0;
        _time.OnPerSecondUpdateEvent += () => ticks++;
        // The first frame ticks at once, and 3.1 seconds bring three more. A single frame of 10
        // seconds may add one tick at most and does not make up for those it skipped.
        PlayFrames(1);
        Assert.Equal(1, ticks);
        GameLoop.Play(3.1);
        Assert.Equal(4, ticks);
        GameLoop.Tick(10);
        Assert.InRange(ticks, 4, 5);
    }

    [Fact]
    public void A_quiet_frame_allocates_nothing()
    {
        // A callback far in the future keeps the controller from being idle, so that checking it
        // each frame is measured too.
        _time.AddCallback(1000, Tell("never"));
        Assert.Equal(0, AllocatedBytes(() => PlayFrames(10)));
    }
}
