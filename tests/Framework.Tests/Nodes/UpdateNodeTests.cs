/*
 * Checks when an UpdateNode root and the nodes below it are ticked: after a full start, after a
 * start that is cut short, in a paused game and in a steady frame. Root and Guest write into the
 * same journal as the TestNode children, so the entries of one played frame show the order. Where
 * that order matters, the journal is cleared first to drop the lifecycle entries.
 */
using System.Threading;
using Engine;
using SVCore;

namespace Framework.Tests.Nodes;

public class UpdateNodeTests : FrameworkTest
{
    readonly List<string> _journal = [];

    sealed class Root(List<string> journal, params ServiceNode[] children) : UpdateNode
    {
        public (float Delta, float Unscaled) Last { get; private set; }

        protected override void OnConstruct()
        {
            // The name returned by ToString decides the flag: a child called "off" is added
            // inactive and must stay out of the ticks.
            foreach (var child in children)
                AddNode(child, child.ToString() != "off");
        }

        public override void Tick(float delta, float unscaledDelta)
        {
            Last = (delta, unscaledDelta);
            journal.Add("tick root");
        }
    }

    sealed class Guest(List<string> journal) : ITickable
    {
        public void Tick(float delta, float unscaledDelta) => journal.Add("tick guest");
    }

    [Fact]
    public void Nodes_at_work_are_ticked_then_the_registered_then_the_root()
    {
        var a = new TestNode("a", _journal, (new TestNode("a1", _journal), true));
        var root = new Root(_journal, a, new TestNode("off", _journal), new TestNode("b", _journal));
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        var guest = new Guest(_journal);
        var first = root.SubscribeTick(guest);
        // Ends a second subscription of the same guest at once; the first must survive this, and
        // together with AddTick below it still gives a single "tick guest" a frame.
        root.SubscribeTick(guest).Dispose();
        root.AddTick(guest);
        _journal.Clear();

        a.Ticked = () => throw new InvalidOperationException("broken");
        PlayFrames(1);
        // The entry of a is written before its delegate throws, and the others follow all the
        // same. b comes before a1, so the nodes go level by level.
        Assert.Equal(["tick a", "tick b", "tick a1", "tick guest", "tick root"], _journal);

        first.Dispose();
        root.SetActiveAsync(false).GetAwaiter().GetResult();
        _journal.Clear();
        PlayFrames(1);
        Assert.Empty(_journal);
    }

    [Theory]
    [InlineData("cancelled")]
    [InlineData("switched off")]
    [InlineData("disposed")]
    public void A_start_that_did_not_come_to_its_end_leaves_nothing_ticking(string end)
    {
        MainThread.Enter();
        using var source = new CancellationTokenSource();
        var gate = new TaskCompletionSource();
        var root = new Root(_journal, new TestNode("early", _journal), new TestNode("slow", _journal) { Activation = () => gate.Task.WaitAsync(source.Token) });
        var start = NodeLifecycle.RunAsync(root);
        PlayFrames(1);
        Assert.Equal("tick root", _journal[^1]);

        if (end == "cancelled")
            source.Cancel();
        else if (end == "switched off")
            root.SetActiveAsync(false).Forget();
        else
            root.Dispose();
        // Opens the gate in all three cases, so that a start still waiting on it can run on; even
        // then nothing may begin to tick.
        gate.TrySetResult();
        PlayFrames(2);
        _journal.Clear();
        PlayFrames(1);
        Assert.True(start.IsCompleted);
        Assert.Empty(_journal);
        if (end == "disposed")
            return;

        root.SetActiveAsync(true).GetAwaiter().GetResult();
        _journal.Clear();
        PlayFrames(1);
        Assert.Equal(["tick early", "tick slow", "tick root"], _journal);
    }

    [Fact]
    public void A_start_that_is_cancelled_and_switched_off_ends_each_work_once()
    {
        MainThread.Enter();
        using var source = new CancellationTokenSource();
        var slow = new TestNode("slow", _journal) { Activation = () => Wait.Frames(100, source.Token) };
        // Taking early down lasts three frames, so the switch-off below, one frame after the
        // cancellation, arrives while that work is under way and must not start it again.
        var root = new Root(_journal, new TestNode("early", _journal) { Deactivation = static () => Wait.Frames(3) }, slow);
        NodeLifecycle.RunAsync(root).Forget();
        PlayFrames(1);
        source.Cancel();
        PlayFrames(1);
        root.SetActiveAsync(false).Forget();
        PlayFrames(10);
        Assert.Single(_journal, "deactivate early");
    }

    [Fact]
    public void A_paused_game_ticks_with_no_game_time()
    {
        var root = new Root(_journal);
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        Time.Scale = 0;
        PlayFrames(1);
        Assert.Equal(0, root.Last.Delta);
        Assert.True(root.Last.Unscaled > 0);
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        var root = new Root([], new IdleNode(), new IdleNode());
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        // Ten frames put ten entries into the root's list; it grows by doubling from four to
        // sixteen, so the next entry needs no new array.
        PlayFrames(10);
        Assert.Equal(0, AllocatedBytes(() => root.Tick(0.1f, 0.1f)));
    }

    sealed class IdleNode : ServiceNode
    {
        protected override void OnConstruct() { }
    }
}
