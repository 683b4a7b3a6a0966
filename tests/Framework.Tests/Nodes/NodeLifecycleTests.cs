/*
 * Checks the order in which a tree of nodes is constructed, injected, activated, ended and
 * disposed, and what happens when a hook waits, fails or is cancelled. The nodes write their steps
 * into one shared journal; TakeJournal returns the text and empties it, so each comparison covers
 * the steps since the last. RunAsync builds the tree and starts what is switched on,
 * SetActiveAsync switches a node later, and Dispose ends it for good.
 */
using System.Linq;
using System.Threading;
using SVCore;

namespace Framework.Tests.Nodes;

public class NodeLifecycleTests : FrameworkTest
{
    readonly List<string> _journal = [];

    /// <summary>
    /// Switches every child on. A test that needs one switched off calls the TestNode constructor
    /// itself.
    /// </summary>
    TestNode Node(string name, params ServiceNode[] children) =>
        new(name, _journal, [.. children.Select(child => (child, true))]);

    string TakeJournal()
    {
        var text = string.Join(", ", _journal);
        _journal.Clear();
        return text;
    }

    [Fact]
    public void A_tree_is_built_as_a_whole_and_started_where_it_is_switched_on()
    {
        var inner = Node("A1");
        var on = Node("A", inner);
        var off = Node("B");
        var root = new TestNode("R", _journal, (on, true), (off, false));
        // When A1 becomes active, its parent A must not be there yet: a node counts as active
        // after its children, although its activation hook runs before theirs.
        inner.State.Subscribe(state =>
        {
            if (state == NodeState.Active)
                Assert.NotEqual(NodeState.Active, on.State.Value);
        });

        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();

        // Each step runs from parent to child. Construction and injection include B, which is
        // switched off; activation leaves it out, and no node is ready before the last one has
        // been activated.
        Assert.Equal("construct R, construct A, construct A1, construct B, inject R, inject A, inject A1, inject B, "
            + "activate R, activate A, activate A1, ready R, ready A, ready A1", TakeJournal());
        Assert.Equal(NodeState.Injected, off.State.Value);

        off.SetActiveAsync(true).GetAwaiter().GetResult();
        Assert.Equal("activate B, ready B", TakeJournal());

        // Switching to the state a node already has does nothing, so of these three calls just the
        // first deactivation leaves a trace. It goes from the child up to the parent.
        on.SetActiveAsync(true).GetAwaiter().GetResult();
        on.SetActiveAsync(false).GetAwaiter().GetResult();
        on.SetActiveAsync(false).GetAwaiter().GetResult();
        Assert.Equal("deactivate A1, ended A1, deactivate A, ended A", TakeJournal());
        Assert.False(inner.ParentActive);
    }

    [Fact]
    public void A_node_starts_after_the_work_of_those_above_it()
    {
        // Holds the root's activation open until SetResult, so that the child can be seen waiting
        // for it.
        var gate = new TaskCompletionSource();
        var child = Node("child");
        var root = new TestNode("root", _journal, (child, true)) { Activation = () => gate.Task };

        var run = NodeLifecycle.RunAsync(root);
        Assert.DoesNotContain("activate child", _journal);
        gate.SetResult();
        // Plays a frame so that the run can go on from the opened gate before it is checked.
        PlayFrames(1);

        Assert.True(run.IsCompletedSuccessfully);
        Assert.Contains("activate child", _journal);
    }

    [Fact]
    public void A_failing_hook_is_logged_and_the_tree_goes_on()
    {
        // Two failures in different steps and nodes. Both are logged, and the child still becomes
        // active and ready.
        var child = new TestNode("child", _journal) { Activation = () => throw new InvalidOperationException("no disk") };
        var root = new TestNode("root", _journal, (child, true)) { Construction = () => throw new InvalidOperationException("odd") };

        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();

        Assert.True(child.IsActive);
        Assert.Contains("ready child", _journal);
        Assert.Contains(Errors, text => text.EndsWith("Failed to Construct TestNode"));
        Assert.Contains(Errors, text => text.EndsWith("Failed to Activate TestNode"));
    }

    [Fact]
    public void A_start_that_was_cancelled_can_be_made_again()
    {
        // The lambda reads this variable at each activation, so changing it later lets the same
        // node succeed.
        var cancels = true;
        var child = new TestNode("child", _journal)
        {
            Activation = () => cancels ? Task.FromCanceled(new CancellationToken(true)) : Task.CompletedTask,
        };
        var root = Node("root", child);
        // Cancellation is not swallowed like a failure but ends the run. ThrowsAny is needed
        // because a cancelled task throws TaskCanceledException, a subclass.
        Assert.ThrowsAny<OperationCanceledException>(() => NodeLifecycle.RunAsync(root).GetAwaiter().GetResult());
        Assert.DoesNotContain("ready root", _journal);

        cancels = false;
        root.SetActiveAsync(true).GetAwaiter().GetResult();

        Assert.True(root.IsActive && child.IsActive);
    }

    [Fact]
    public void Tokens_and_subscriptions_end_with_the_activity_and_the_life_of_a_node()
    {
        var node = Node("node");
        var root = Node("root", node);
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        // Both tokens are taken before the change, as the properties may give another one later:
        // after deactivation the old activity token is cancelled and the node's present one is
        // not.
        var (activity, life) = (node.ActiveToken, node.LifetimeToken);

        node.SetActiveAsync(false).GetAwaiter().GetResult();
        Assert.True(activity.IsCancellationRequested);
        Assert.False(node.ActiveToken.IsCancellationRequested);
        Assert.False(life.IsCancellationRequested);

        node.Dispose();
        Assert.True(life.IsCancellationRequested);
        // A disposed node has no new life, so a token asked for now is cancelled already.
        Assert.True(node.LifetimeToken.IsCancellationRequested);
        Assert.Empty(root.Children);
    }

    [Fact]
    public void Disposing_ends_the_work_first_and_then_the_children_from_the_last()
    {
        var root = Node("root", Node("a"), Node("b"));
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        // The first entry fails on purpose; the second must be disposed all the same and leaves
        // "bag" in the journal.
        root.LifetimeBag.Add(System.Reactive.Disposables.Disposable.Create(() => throw new InvalidOperationException("bad bag")));
        root.LifetimeBag.Add(System.Reactive.Disposables.Disposable.Create(() => _journal.Add("bag")));
        _journal.Clear();

        root.Dispose();
        // The second call must add nothing to the journal.
        root.Dispose();

        // Deactivation runs through the children in order and ends with the root. Disposal then
        // takes the children backwards, b before a, and the root's bag comes last, so children can
        // use what it holds until they are gone.
        Assert.Equal("dispose root, deactivate a, ended a, deactivate b, ended b, deactivate root, ended root, dispose b, dispose a, bag", TakeJournal());
        // AllNodes is static, and disposed nodes have to leave it.
        Assert.Equal(0, ServiceNode.AllNodes.Count);
    }

    [Fact]
    public void A_node_that_comes_late_is_built_when_its_parent_is_switched_on_again()
    {
        var root = Node("root");
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        // Added to a tree that is already running; it must have been constructed by the time the
        // root is active again.
        root.AddNode(Node("late"));

        root.SetActiveAsync(false).GetAwaiter().GetResult();
        root.SetActiveAsync(true).GetAwaiter().GetResult();

        Assert.Contains("construct late", _journal);
        Assert.True(root.Children[0].IsActive);
    }

    [Fact]
    public void Activation_can_be_awaited_and_followed()
    {
        var node = Node("node");
        var root = new TestNode("root", _journal, (node, false));
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        // The wait begins while the node is still off, so it is the coming activation that
        // completes it.
        var (started, wait) = (0, node.WaitActivatedAsync());
        node.ObserveActivation(includeCurrent: false).Subscribe(_ => started++);

        node.SetActiveAsync(true).GetAwaiter().GetResult();
        Assert.True(wait.IsCompletedSuccessfully);
        node.SetActiveAsync(false).GetAwaiter().GetResult();
        node.SetActiveAsync(true).GetAwaiter().GetResult();

        // Two activations are heard. The deactivation between them does not count.
        Assert.Equal(2, started);
    }
}
