using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class TimeToolsTests : ToolkitTest
{
    [Theory]
    [InlineData(1f, 33)]
    [InlineData(0.5f, 16)]   // 16.5 goes to the even neighbour
    [InlineData(0f, 0)]
    public void Only_the_scaled_clock_follows_the_speed_of_the_game(float scale, long scaled)
    {
        Time.Scale = scale;

        GameLoop.Tick(0.033);

        Assert.Equal((33, scaled, 1), (TimeTools.LongTimeMs, TimeTools.LongTimeMs_Scaled, TimeTools.TimeTicks));
        Assert.Equal(5e9 + 0.033, TimeTools.DoubleTimeS, 1e-6);
    }

    /// <summary>While the window is minimised no frame runs, and nobody sees anything.</summary>
    [Fact]
    public void Time_without_frames_does_not_count()
    {
        Time.RunLive();
        while (Time.BootSeconds < 0.01)
        {
        }

        GameLoop.Tick(0.004);

        Assert.Equal((4, 4), (TimeTools.LongTimeMs, TimeTools.LongTimeMs_Scaled));
        Assert.True(TimeTools.StaticRealTimeMs >= 10);
    }

    [Fact]
    public void Model_time_runs_in_fixed_steps_unless_it_is_paused()
    {
        var running = new TimeTools();
        var paused = new TimeTools();
        paused.PauseModel(true);

        GameLoop.Play(1);

        Assert.Equal((1000, 1, 1.0, 50), (running.ModelTimeMs, running.ModelTimeS, running.ModelTime, running.ModelFrames));
        Assert.Equal((0, 0), (paused.ModelTimeMs, paused.ModelFrames));
    }

    [Theory]
    [InlineData(2f, 2000, 100)]
    [InlineData(5f, 5000, 250)]
    [InlineData(0.0125f, 12, 1)]
    public void The_model_clock_can_be_moved_forward_even_while_the_game_stands_still(float seconds, long ms, long frames)
    {
        var time = new TimeTools { IsModelPaused = true };
        Time.Scale = 0;
        GameLoop.Tick(0.02);

        time.AddSeconds(seconds);

        Assert.Equal((ms, frames), (time.ModelTimeMs, time.ModelFrames));
        time.ResetModel();
        Assert.Equal((0, 0.0, 0, true), (time.ModelTimeMs, time.ModelTime, time.ModelFrames, time.IsModelPaused));
    }

    [Fact]
    public void Clocks_are_fresh_when_components_are_updated()
    {
        var watcher = new SceneObject("Watcher").Add<ClockWatcher>();

        GameLoop.Tick(0.02);

        Assert.Equal((20, 20), (watcher.SeenInFixedStep, watcher.SeenInUpdate));
    }

    [Fact]
    public void A_step_is_inserted_beside_the_first_of_its_name()
    {
        var loop = GameLoop.Steps;
        var before = loop;
        var order = new List<string>();

        Assert.False(UpdateLoopUtils.SetBefore<string>(ref loop, () => { }, typeof(int)));
        Assert.Same(before, loop);

        Assert.True(UpdateLoopUtils.SetBefore<FrameSteps.Late.Components>(ref loop, () => order.Add("before"), typeof(int)));
        Assert.True(UpdateLoopUtils.SetAfter<FrameSteps.Late.Components>(ref loop, () => order.Add("after"), typeof(int)));
        Assert.NotSame(before, loop);
        new SceneObject("Late").Add<LateWatcher>().Order = order;
        GameLoop.Steps = loop;
        GameLoop.Tick(0.02);

        Assert.Equal(["before", "late", "after"], order);
    }

    sealed class ClockWatcher : Behaviour
    {
        public long SeenInFixedStep, SeenInUpdate;

        protected override void OnFixedUpdate() => SeenInFixedStep = TimeTools.FixedTimeMs;

        protected override void OnUpdate() => SeenInUpdate = TimeTools.LongTimeMs;
    }

    sealed class LateWatcher : Behaviour
    {
        public List<string> Order = [];

        protected override void OnLateUpdate() => Order.Add("late");
    }
}
