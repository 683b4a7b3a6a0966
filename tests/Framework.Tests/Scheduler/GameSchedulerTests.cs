/*
 * Checks the order, blocking and input lock of the game's scheduler. Each test starts a minimal
 * game, queues jobs and plays frames by hand. A job notes its name when it begins and the name
 * with a slash when it ends, so _told shows both order and overlap.
 */
using System.Threading;
using Engine;
using SVCore;

namespace Framework.Tests.Scheduler;

public sealed class GameSchedulerTests : GameTest
{
    sealed class SchedulerStart : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    readonly List<string> _told = [];

    public GameSchedulerTests() => StartGame(typeof(SchedulerStart));

    static IGameScheduler Scheduler => CoreHub.GameScheduler;

    Func<Task> Job(string name, int frames = 2) => async () =>
    {
        _told.Add(name);
        await Wait.Frames(frames);
        _told.Add($"/{name}");
    };

    [Fact]
    public void Jobs_run_one_at_a_time_in_their_order()
    {
        // Holds the queue back until all jobs are in, so that the order comes from the numbers and
        // not from who was first to start.
        Scheduler.AddBlocker(this);
        Scheduler.Schedule(Job("c"), 20);
        Scheduler.Schedule(Job("a"), 10);
        // One job throws and the next returns a cancelled task; b, queued behind them with the
        // same number, must still run.
        Scheduler.Schedule(() => throw new InvalidOperationException("broken"), 10);
        Scheduler.Schedule(() => Task.FromCanceled(new CancellationToken(true)), 10);
        Scheduler.Schedule(Job("b"), 10);
        var dropped = Scheduler.Schedule(Job("dropped"), 5);
        PlayFrames(5);
        Assert.Empty(_told);

        dropped.Dispose();
        Scheduler.RemoveBlocker(this);
        PlayFrames(30);
        Assert.Equal(["a", "/a", "b", "/b", "c", "/c"], _told);
        Assert.False(Scheduler.IsBusy);
    }

    /// <summary>Such as a reward that waits for a window which the restart has taken away.</summary>
    [Fact]
    public void A_job_that_never_ends_holds_nothing_up_after_a_restart()
    {
        // A task nobody completes keeps "old" waiting behind it; the restart must drop both, or
        // "new" would not start.
        Scheduler.Schedule(() => new TaskCompletionSource().Task, 1);
        Scheduler.Schedule(Job("old"), 2);
        PlayFrames(5);
        CoreHub.States.RestartGame();
        PlayFrames(5);
        Scheduler.Schedule(Job("new"), 1);
        PlayFrames(10);
        Assert.Equal(["new", "/new"], _told);
    }

    [Fact]
    public void Nothing_is_presented_behind_a_shutter()
    {
        var fader = CoreHub.ShutterController.Get<FaderShutterNode>();
        CoreHub.ShutterController.Run(fader.Activate(instant: true, autoClose: true));
        Scheduler.Schedule(Job("a"), 1);
        PlayFrames(5);
        Assert.Empty(_told);
        CoreHub.ShutterController.Run(fader.Deactivate(instant: true));
        PlayFrames(2);
        Assert.Equal(["a"], _told);
    }

    [Fact]
    public void Input_is_locked_before_a_job_that_asks_for_it_and_free_as_soon_as_nobody_does()
    {
        Scheduler.Schedule(Job("plain", 10), 1);
        PlayFrames(2);
        Assert.True(CoreHub.Input.InputEnabled);
        // The lock holds from the moment of queuing, while "plain" is still running, and disposing
        // the waiting job lifts it at once.
        var waiting = Scheduler.Schedule(Job("reward"), 2, ScheduledTaskFlags.BlockInputUntilExecution);
        Assert.False(CoreHub.Input.InputEnabled);
        waiting.Dispose();
        Assert.True(CoreHub.Input.InputEnabled);

        Scheduler.Schedule(Job("reward", 10), 2, ScheduledTaskFlags.BlockInputUntilExecution | ScheduledTaskFlags.RequiresInput);
        Assert.False(CoreHub.Input.InputEnabled);
        // Sixteen frames in all: the ten of "plain" are over, those of "reward" are not. Input is
        // therefore free once the job starts, not only at its end.
        PlayFrames(14);
        Assert.Contains("reward", _told);
        Assert.True(CoreHub.Input.InputEnabled);
    }

    [Fact]
    public void Clearing_the_queue_between_two_jobs_does_not_leave_input_locked()
    {
        Scheduler.Schedule(Job("plain"), 1);
        PlayFrames(2);
        Scheduler.Schedule(Job("reward"), 2, ScheduledTaskFlags.BlockInputUntilExecution);
        // Lets "plain" finish but keeps "reward" from starting, so the lock is held with no job
        // running when the queue is cleared.
        Scheduler.AddBlocker(this);
        PlayFrames(10);
        Assert.False(CoreHub.Input.InputEnabled);
        Scheduler.Clear();
        Assert.True(CoreHub.Input.InputEnabled);
    }
}
