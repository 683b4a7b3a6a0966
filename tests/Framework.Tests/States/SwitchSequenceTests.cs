/*
 * Checks the queue that runs jobs one after another as frames are played. Jobs may be routines,
 * functions that return one, or plain calls, and the list _told records the order in which they
 * act. The cases cover failures, awaited tasks, dropping what still waits, and scene changes.
 */
using System.Collections;
using Engine;
using SVCore;

namespace Framework.Tests.States;

public sealed class SwitchSequenceTests : FrameworkTest
{
    readonly SwitchSequence _sequence;
    readonly List<string> _told = [];

    public SwitchSequenceTests() => _sequence = new();

    /// <summary>
    /// Writes one entry per frame, numbered from 0: "a" with a count of 2 gives "a0" and "a1".
    /// </summary>
    IEnumerator Steps(string name, int count)
    {
        for (var i = 0; i < count; i++)
        {
            _told.Add($"{name}{i}");
            yield return null;
        }
    }

    IEnumerator Broken()
    {
        yield return null;
        throw new InvalidOperationException("broken");
    }

    [Fact]
    public void Jobs_follow_each_other_and_a_broken_one_ends_only_itself()
    {
        var completed = 0;
        _sequence.AddJob(Steps("a", 2)).AddJob(Broken).AddJob(() => Broken()).AddJob(() => _told.Add("call")).AddJob(() => Steps("b", 1));
        // Added after the jobs and still in time, since the queue works while frames are played.
        // The two broken jobs do not keep it from being called.
        _sequence.OnComplete += () => completed++;
        PlayFrames(10);
        Assert.Equal(["a0", "a1", "call", "b0"], _told);
        Assert.Equal((1, false), (completed, _sequence.HasJobs));

        _sequence.AddJob(() => { });
        PlayFrames(2);
        Assert.Equal(1, completed);   // who wants to know again asks again
    }

    [Fact]
    public void A_job_waits_for_the_tasks_that_it_yields_and_goes_on_when_one_fails()
    {
        async Task Load(string name)
        {
            await Wait.Frames(3);
            _told.Add(name);
            if (name == "broken")
                throw new InvalidOperationException(name);
        }
        IEnumerator Restore()
        {
            yield return Load("world");
            // The failed task is reported as one error, and the routine goes on behind the yield,
            // so "restored" still follows.
            yield return Load("broken");
            _told.Add("restored");
        }
        _sequence.AddJob(Restore).AddJob(() => _told.Add("next"));
        PlayFrames(15);
        Assert.Equal(["world", "broken", "restored", "next"], _told);
        Assert.Single(Errors);
    }

    [Theory]
    [InlineData("steps")]
    [InlineData("called steps")]
    [InlineData("long pause")]
    [InlineData("endless task")]
    public void Dropping_jobs_keeps_those_that_must_not_be_lost_and_nothing_else_goes_on(string running)
    {
        IEnumerator Outer()
        {
            try
            {
                yield return running switch
                {
                    "long pause" => Pause.Seconds(1000),
                    "endless task" => new TaskCompletionSource().Task,
                    _ => Steps("a", 100),
                };
                _told.Add("goes on");
            }
            finally
            {
                // Runs when the job is dropped in the middle of its wait, so the queue has to
                // dispose of the routine and not merely forget it.
                _told.Add("clean");
            }
        }
        _sequence.AddJob(running == "steps" ? Steps("a", 100) : Outer()).AddJob(Steps("b", 1)).AddPersistent(() => _told.Add("must"));
        PlayFrames(3);
        _told.Clear();
        // Drops the running job and the waiting "b", but the persistent one still has its turn,
        // after the clean-up of the dropped one.
        _sequence.Clear(all: false);
        PlayFrames(5);
        Assert.Equal(running == "steps" ? ["must"] : ["clean", "must"], _told);
    }

    [Fact]
    public void A_scene_is_opened_through_an_empty_one_and_only_if_it_is_not_open()
    {
        Scenes.Loaded += _told.Add;
        _sequence.EnsureScene("Main").EnsureScene("Main").EnsureScene("").CleanMemory();
        PlayFrames(10);
        // The first call for Main loads Void and then Main, and the second loads nothing. The last
        // two calls together add a single Void.
        Assert.Equal(["Void", "Main", "Void"], _told);
    }
}
