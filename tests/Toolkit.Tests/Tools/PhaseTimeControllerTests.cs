/*
 * Checks the controller that turns elapsed time into a phase, for its work modes, its pauses and
 * the choice of clock. Each test creates a controller, moves the clocks with GameLoop.Tick and
 * then reads GetPhase, so the results depend on exact tick lengths and not on real time.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class PhaseTimeControllerTests : ToolkitTest
{
    public PhaseTimeControllerTests()
    {
        // The timers are registered before the first tick. Starting at 10 seconds shows that a
        // phase counts from the controller's start and not from the beginning of the clock.
        TimeTools.RegisterCoreTimers();
        GameLoop.Tick(10);
    }

    /// <summary>
    /// OnceBack with length 2 returns after its end: at 2.5 it is a quarter on the way back, so
    /// 0.75, and it finishes only after 4. LoopedBack at 2.5 is in its third leg, forwards again,
    /// at 0.5. Reversing mirrors the phase.
    /// </summary>
    [Theory]
    [InlineData(PhaseControllerWorkMode.Once, 2, 1, 0.5f, false)]
    [InlineData(PhaseControllerWorkMode.Once, 2, 2.5, 1, true)]
    [InlineData(PhaseControllerWorkMode.OnceBack, 2, 2.5, 0.75f, false)]
    [InlineData(PhaseControllerWorkMode.OnceBack, 2, 4.1, 0, true)]
    [InlineData(PhaseControllerWorkMode.Looped, 1, 2.25, 0.25f, false)]
    [InlineData(PhaseControllerWorkMode.LoopedBack, 1, 1.25, 0.75f, false)]
    [InlineData(PhaseControllerWorkMode.LoopedBack, 1, 2.5, 0.5f, false)]
    public void Each_mode_plays_in_its_way(PhaseControllerWorkMode mode, double length, double after, float phase, bool finished)
    {
        var controller = Play(mode, length);

        GameLoop.Tick(after);

        Assert.Equal(phase, controller.GetPhase(), 1e-5f);
        Assert.Equal(finished, controller.IsFinished);
        controller.IsReversed = true;
        Assert.Equal(1 - phase, controller.GetPhase(), 1e-5f);
    }

    /// <summary>
    /// Four seconds run before the pause and one after it, which makes 5 of 10. If the second
    /// assignment restarted the pause, the two seconds before it would count as played.
    /// </summary>
    [Fact]
    public void A_paused_phase_goes_on_where_it_stopped()
    {
        var controller = Play(PhaseControllerWorkMode.Once, 10);
        GameLoop.Tick(4);
        controller.IsPaused = true;
        GameLoop.Tick(2);
        controller.IsPaused = true;   // again: nothing is to change
        GameLoop.Tick(2);

        controller.Play();
        GameLoop.Tick(1);

        Assert.Equal(0.5f, controller.GetPhase(), 1e-5f);
    }

    /// <summary>
    /// Clearing IsPaused alone does not set the phase moving again; as the test above shows, Play
    /// does.
    /// </summary>
    [Fact]
    public void Ending_a_pause_without_playing_leaves_the_phase_where_it_is()
    {
        var controller = Play(PhaseControllerWorkMode.Once, 10);
        GameLoop.Tick(4);
        controller.GetPhase();
        controller.IsPaused = true;
        controller.IsPaused = false;
        GameLoop.Tick(2);

        Assert.Equal(0.4f, controller.GetPhase(), 1e-5f);
    }

    [Fact]
    public void The_scaled_clock_stops_with_the_game()
    {
        var controller = new PhaseTimeController(PhaseControllerTimerMode.ScaledTime, PhaseControllerWorkMode.Once, 1, false);
        Time.Scale = 0;
        GameLoop.Tick(0.5);

        Assert.Equal(0, controller.GetPhase());
        // A length of zero is raised to 0.001, which keeps the division by the length defined.
        controller.Length = 0;
        Assert.Equal(0.001, controller.Length);
    }

    static PhaseTimeController Play(PhaseControllerWorkMode mode, double length) =>
        new(PhaseControllerTimerMode.UnscaledTime, mode, length, suspended: false);
}
