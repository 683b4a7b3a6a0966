using System.Collections;
using System.Linq;
using System.Threading;

namespace Engine.Tests;

public class FrameTests : EngineTest
{
    class Counter : Behaviour
    {
        public int Fixed, Updates;
        protected internal override void OnFixedUpdate() => Fixed++;
        protected internal override void OnUpdate() => Updates++;
    }

    [Theory]
    [InlineData(0.02, 50, 1f, 50)]
    [InlineData(0.01, 100, 1f, 50)]
    [InlineData(0.1, 10, 1f, 50)]
    [InlineData(0.02, 50, 0f, 0)]
    [InlineData(0.3, 1, 1f, 8)]   // after a stall the rest is dropped
    public void Fixed_steps_follow_scaled_time(double frame, int frames, float scale, int steps)
    {
        var counter = new SceneObject().Add<Counter>();
        Time.Scale = scale;
        for (var i = 0; i < frames; i++)
            GameLoop.Tick(frame);
        Assert.Equal(steps, counter.Fixed);
        Assert.Equal(frames, counter.Updates);
    }

    [Fact]
    public void What_waited_for_another_thread_does_not_go_on_in_the_next_game()
    {
        MainThread.Enter();
        var (work, wentOn) = (new TaskCompletionSource(), 0);
        Follow().Forget();
        GameLoop.Reset();
        Follow().Forget();
        var other = new Thread(work.SetResult);
        other.Start();
        other.Join();
        GameLoop.Tick(0.01);
        Assert.Equal(1, wentOn);

        async Task Follow()
        {
            await work.Task;
            wentOn++;
        }
    }

    [Fact]
    public void Whoever_quits_in_the_middle_of_a_frame_lets_it_come_to_its_end()
    {
        var order = new List<string>();
        App.Quitting += () => order.Add("end");
        FrameStreams.EveryUpdate.Subscribe(_ => App.Quit());
        FrameStreams.EveryLateUpdate.Subscribe(_ => order.Add("late"));
        GameLoop.Tick(0.01);
        Assert.True(App.IsQuitting);
        Assert.Equal(["late", "end"], order);
    }

    [Fact]
    public void Code_can_insert_its_own_step()
    {
        var order = new List<string>();
        var late = Array.Find(GameLoop.Steps.Children, s => s.Id == typeof(FrameSteps.Late))!;
        FrameStep[] children = [.. GameLoop.Steps.Children];
        children[Array.IndexOf(children, late)] = late with { Children = [new(typeof(FrameTests), () => order.Add("mine")), .. late.Children] };
        GameLoop.Steps = GameLoop.Steps with { Children = children };
        GameLoop.Tick(0.01);
        Assert.Equal(["mine"], order);
    }

    [Fact]
    public void Waits_end_in_their_step_and_clock()
    {
        var done = new List<string>();
        async Task Run(string name, Task wait)
        {
            await wait;
            done.Add(name);
        }
        MainThread.Enter();
        Time.Scale = 0;
        _ = Run("next", Wait.NextFrame());
        _ = Run("scaled", Wait.Seconds(0.05));
        _ = Run("unscaled", Wait.UnscaledSeconds(0.05));
        _ = Run("end", Wait.EndOfFrame());
        GameLoop.Tick(0.03);
        Assert.Equal(["next", "end"], done);
        GameLoop.Tick(0.03);
        Assert.Equal(["next", "end", "unscaled"], done);
        Time.Scale = 1;
        GameLoop.Play(0.1);
        Assert.Contains("scaled", done);
    }

    [Fact]
    public void A_cancelled_wait_is_no_error()
    {
        using var source = new CancellationTokenSource();
        var wait = Wait.Seconds(1, source.Token);
        source.Cancel();
        Assert.True(wait.IsCanceled);
        wait.Forget();
        GameLoop.Tick(0.01);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_routine_steps_once_a_frame_and_ends_with_its_object()
    {
        var owner = new SceneObject().Add<Counter>();
        var steps = 0;
        IEnumerator Inner()
        {
            steps++;
            yield return null;
            steps++;
        }
        IEnumerator Outer()
        {
            yield return Inner();
            yield return Pause.Seconds(0.05);
            for (; ; )
            {
                steps++;
                yield return null;
            }
        }
        var routine = owner.Run(Outer());
        Assert.Equal(1, steps);
        GameLoop.Tick(0.02);
        Assert.Equal(2, steps);
        GameLoop.Tick(0.02);
        Assert.Equal(2, steps);
        GameLoop.Tick(0.04);
        Assert.Equal(3, steps);
        owner.SceneObject.SetActive(false);
        GameLoop.Tick(0.02);
        Assert.Equal(3, steps);
        Assert.False(routine.IsRunning);
    }

    class Runner : Behaviour
    {
        public List<string> Steps = [];

        protected internal override void OnStart() => Run(Walk());

        IEnumerator Walk()
        {
            Steps.Add($"start {Time.FrameCount}");
            yield return null;
            Steps.Add($"next {Time.FrameCount}");
            yield return Pause.EndOfFrame;
            Steps.Add($"end {Time.FrameCount}");
            yield return Pause.Seconds(0);
            Steps.Add($"soon {Time.FrameCount}");
            try
            {
                StopRoutines();
                yield return null;
                Steps.Add("never");
            }
            finally
            {
                Steps.Add("over");
            }
        }
    }

    [Fact]
    public void A_routine_that_starts_within_a_frame_goes_on_with_the_next_one()
    {
        var runner = new SceneObject().Add<Runner>();
        for (var i = 0; i < 5; i++)
            GameLoop.Tick(0.02);
        Assert.Equal(["start 1", "next 2", "end 2", "soon 3", "over"], runner.Steps);
    }

    [Fact]
    public void A_routine_whose_first_step_switches_its_object_off_ends_there()
    {
        var owner = new SceneObject().Add<Counter>();
        IEnumerator Leave()
        {
            owner.SceneObject.SetActive(false);
            yield return null;
            Assert.Fail("It goes on.");
        }
        Assert.False(owner.Run(Leave()).IsRunning);
    }

    [Fact]
    public void Who_waits_for_another_routine_goes_on_in_the_frame_in_which_that_ends()
    {
        var owner = new SceneObject().Add<Counter>();
        var seen = new List<long>();
        IEnumerator Inner()
        {
            yield return null;
            seen.Add(Time.FrameCount);
        }
        IEnumerator Outer()
        {
            yield return null;
            yield return owner.Run(Inner());
            seen.Add(Time.FrameCount);
            yield return null;
            seen.Add(Time.FrameCount);
        }
        owner.Run(Outer());
        for (var i = 0; i < 5; i++)
            GameLoop.Tick(0.02);
        Assert.Equal([2, 2, 3], seen);
    }

    [Fact]
    public void A_routine_waits_for_a_task_and_fails_with_it()
    {
        var (first, second) = (new TaskCompletionSource(), new TaskCompletionSource());
        var told = new List<string>();
        IEnumerator Steps()
        {
            yield return Task.CompletedTask;
            yield return first.Task;
            told.Add("first");
            yield return second.Task;
            told.Add("second");
        }
        var routine = new SceneObject().Add<Counter>().Run(Steps());
        GameLoop.Tick(0.01);
        Assert.Empty(told);
        first.SetResult();
        GameLoop.Tick(0.01);
        Assert.Equal(["first"], told);
        second.SetException(new InvalidOperationException("broken"));
        GameLoop.Tick(0.01);
        Assert.Equal((1, false), (told.Count, routine.IsRunning));
    }

    [Fact]
    public void A_routine_that_fails_to_clean_up_keeps_no_other_from_ending()
    {
        var owner = new SceneObject().Add<Counter>();
        static IEnumerator Steps()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                throw new InvalidOperationException("broken");
            }
        }
        Routine[] routines = [owner.Run(Steps()), owner.Run(Steps())];
        owner.SceneObject.SetActive(false);
        Assert.All(routines, r => Assert.False(r.IsRunning));
        Assert.False(owner.SceneObject.IsActive);
        Assert.Equal(2, Errors.Count());
    }

    [Fact]
    public void A_routine_that_stops_itself_still_cleans_up()
    {
        var owner = new SceneObject().Add<Counter>();
        var done = new List<string>();
        IEnumerator Steps()
        {
            try
            {
                yield return null;
                owner.StopRoutines();
                done.Add("last words");
                yield return null;
                done.Add("too late");
            }
            finally
            {
                done.Add("clean");
            }
        }
        owner.Run(Steps());
        for (var i = 0; i < 3; i++)
            GameLoop.Tick(0.02);
        Assert.Equal(["last words", "clean"], done);
    }

    [Fact]
    public void Listeners_hear_on_the_main_thread_what_others_log()
    {
        GameLoop.Tick(0.01);
        var threads = new List<int>();
        Log.Written += _ => threads.Add(Environment.CurrentManagedThreadId);
        var other = new Thread(() => Log.Message("from afar"));
        other.Start();
        other.Join();
        Assert.Empty(threads);
        GameLoop.Tick(0.01);
        Assert.Equal([Environment.CurrentManagedThreadId], threads);
    }

    [Fact]
    public void An_exception_says_where_in_our_own_code_it_came_up()
    {
        var place = "";
        Log.Written += line => place = line.Place;
        try
        {
            _ = int.Parse("two");
        }
        catch (FormatException error)
        {
            Log.Exception(error);
        }
        Assert.Matches(@"FrameTests\.cs:line \d+$", place);
    }

    [Theory]
    [InlineData("https://example.org/terms?a=1", true)]
    [InlineData("mailto:help@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("steam://run/1", false)]
    [InlineData("example.org", false)]
    public void Only_pages_and_letters_are_opened(string address, bool isOpened)
    {
        var opened = new List<string>();
        App.AddressOpener = a =>
        {
            opened.Add(a);
            return true;
        };
        try
        {
            Assert.Equal(isOpened, App.OpenAddress(address));
            Assert.Equal(isOpened ? [address] : [], opened);
        }
        finally
        {
            App.AddressOpener = null;
        }
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        for (var i = 0; i < 100; i++)
            new SceneObject().Add<Counter>();
        Assert.Equal(0, Allocation.By(static () => GameLoop.Play(1)));
    }
}
