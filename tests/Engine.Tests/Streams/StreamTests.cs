/*
 * Pins down how the engine's reactive values, emitters, frame streams and lists tell their
 * observers of changes. Each test subscribes an observer that writes what it hears into a list or
 * a counter, drives the source by hand, and compares the record with the exact sequence expected.
 * Streams that depend on frames move only when GameLoop.Tick is called, so a test decides which
 * frame a value falls into.
 */
using System.Reactive.Linq;

namespace Engine.Tests;

public class StreamTests : EngineTest
{
    [Fact]
    public void A_value_tells_the_present_one_and_then_only_changes()
    {
        // The first 1 in the result comes from subscribing. Setting 1 again is no change and is
        // not told, 2 is told, and SetAndNotify tells 2 once more although it is equal. The 3
        // comes after the subscription has ended.
        var value = new ReactiveValue<int>(1);
        var seen = new List<int>();
        using (value.Subscribe(seen.Add))
        {
            value.Value = 1;
            value.Value = 2;
            value.SetAndNotify(2);
        }
        value.Value = 3;
        Assert.Equal([1, 2, 2], seen);
    }

    [Fact]
    public void Who_hears_of_a_value_after_it_was_corrected_ends_with_the_right_one()
    {
        var value = new ReactiveValue<int>(1);
        var seen = new List<int>();
        // This observer sets the value while 15 is still being told, which starts a second
        // notification inside the first. Only the last entry is checked: the later observer may
        // hear several values, but must not be left with the outdated 15.
        value.Subscribe(v => value.Value = Math.Min(v, 10));
        value.Subscribe(seen.Add);
        value.Value = 15;
        Assert.Equal(10, seen[^1]);
    }

    [Fact]
    public void An_observer_that_throws_is_logged_and_the_others_hear_the_value()
    {
        var emitter = new Emitter<int>();
        var seen = new List<int>();
        emitter.Subscribe(_ => throw new InvalidOperationException("broken"));
        emitter.Subscribe(seen.Add);
        emitter.OnNext(5);
        Assert.Equal([5], seen);
        Assert.Single(Errors);
    }

    [Fact]
    public void Values_of_one_frame_arrive_once_at_its_end()
    {
        var emitter = new Emitter<int>();
        var seen = new List<int>();
        using var _ = emitter.ThrottleToFrameEnd().Subscribe(seen.Add);
        emitter.OnNext(1);
        emitter.OnNext(2);
        Assert.Empty(seen);
        GameLoop.Tick(0.01);
        // A second frame without new values shows that 2 is not delivered again.
        GameLoop.Tick(0.01);
        Assert.Equal([2], seen);
    }

    [Fact]
    public void Who_forgets_a_throttled_stream_without_unsubscribing_is_forgotten()
    {
        var forgotten = ListenAndForget();
        GameLoop.Tick(0.01);
        GC.Collect();
        Assert.False(forgotten.IsAlive);

        // A separate static function keeps the emitter and the list out of the test's own locals,
        // which could hold them alive during the collection. Only the weak reference gets out, so
        // a list that survives must be held by the stream.
        static WeakReference ListenAndForget()
        {
            var (emitter, seen) = (new Emitter<int>(), new List<int>());
            emitter.ThrottleToFrameEnd().Subscribe(seen.Add);
            emitter.OnNext(1);
            GameLoop.Tick(0.01);
            Assert.Equal([1], seen);
            return new(seen);
        }
    }

    [Fact]
    public void Only_the_last_value_before_a_pause_comes_through()
    {
        var seen = new List<int>();
        var emitter = new Emitter<int>();
        using var _ = emitter.ThrottleFrames(1).Subscribe(seen.Add);
        // Each frame brings a new value and so restarts the wait of one quiet frame; nothing comes
        // through until the emitter falls silent, and then only 4.
        for (var i = 1; i <= 4; i++)
        {
            emitter.OnNext(i);
            GameLoop.Tick(0.1);
        }
        Assert.Empty(seen);
        for (var i = 0; i < 4; i++)
            GameLoop.Tick(0.1);
        Assert.Equal([4], seen);
    }

    [Fact]
    public void Who_follows_the_frame_is_forgotten_when_the_game_starts_anew()
    {
        var frames = 0;
        FrameStreams.EveryUpdate.Subscribe(_ => frames++);
        GameLoop.Reset();
        GameLoop.Tick(0.1);
        Assert.Equal(0, frames);
    }

    [Fact]
    public void A_value_that_is_taken_back_within_a_frame_is_never_told()
    {
        var seen = new List<(long Frame, int Value)>();
        var emitter = new Emitter<int>();
        using var _ = emitter.ThrottleFrames(1).Subscribe(v => seen.Add((Time.FrameCount, v)));
        // The 1 of frame 1 is replaced by the 2 of frame 2 before its wait is over, so a single
        // entry remains: value 2, heard in frame 3.
        using var changes = FrameStreams.EveryLateUpdate.Subscribe(_ =>
        {
            if (Time.FrameCount is 1 or 2)
                emitter.OnNext((int)Time.FrameCount);
        });
        for (var i = 0; i < 6; i++)
            GameLoop.Tick(0.01);
        Assert.Equal([(3, 2)], seen);
    }

    [Fact]
    public void A_timer_counts_on_its_own_clock()
    {
        var (scaled, unscaled) = (new List<long>(), new List<long>());
        using var a = FrameStreams.Timer(0, 1).Subscribe(scaled.Add);
        using var b = FrameStreams.Timer(1, 1, GameTime.Unscaled).Subscribe(unscaled.Add);
        // With the scale at 0 the game's clock stands still, so the first timer gives only its
        // immediate 0. The 25 ticks are 2.5 unscaled seconds, in which the other fires at 1 and at
        // 2.
        Time.Scale = 0;
        for (var i = 0; i < 25; i++)
            GameLoop.Tick(0.1);
        Assert.Equal([0L], scaled);
        Assert.Equal([0L, 1L], unscaled);
    }

    [Fact]
    public void A_list_tells_each_kind_of_change()
    {
        var list = new ReactiveList<string>(["a", "b"]);
        var told = new List<string>();
        list.Added.Subscribe(e => told.Add($"+{e.Index}{e.Value}"));
        list.Removed.Subscribe(e => told.Add($"-{e.Index}{e.Value}"));
        list.Replaced.Subscribe(e => told.Add($"{e.Old}>{e.New}"));
        list.Moved.Subscribe(e => told.Add($"{e.Value}:{e.From}-{e.To}"));
        list.Cleared.Subscribe(_ => told.Add("clear"));
        list.CountValue.Subscribe(n => told.Add($"#{n}"));
        // The list goes from a b to c a b, c d b, d b c and d c, and is then emptied. The count is
        // told on subscribing and after an insertion, removal or clearing, but not after a
        // replacement or a move, which leave it as it was.
        list.Insert(0, "c");
        list[1] = "d";
        list.Move(0, 2);
        list.Remove("b");
        list.Clear();
        Assert.Equal(["#2", "+0c", "#3", "a>d", "c:0-2", "-1b", "#2", "clear", "#0"], told);
    }
}
