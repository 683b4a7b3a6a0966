/*
 * Writes each hook call into a journal list that the nodes of a test share, so the order of work
 * across a whole tree can be compared as plain strings. Children given to the constructor join
 * during construction with their own active flag. Optional delegates run after the entry is
 * written, so one that throws or waits still leaves its trace.
 */
using SVCore;

namespace Framework.Tests.Nodes;

/// <summary>A service that writes down which of its hooks are called.</summary>
class TestNode(string name, List<string> journal, params (ServiceNode Node, bool Active)[] children) : ServiceNode
{
    public Func<Task>? Activation { get; init; }

    public Func<Task>? Deactivation { get; init; }

    public Action? Construction { get; init; }

    public Action? Ticked { get; set; }

    protected override void OnConstruct()
    {
        journal.Add($"construct {name}");
        foreach (var (node, active) in children)
            AddNode(node, active);
        Construction?.Invoke();
    }

    protected override void OnInjected() => journal.Add($"inject {name}");

    protected override async Task OnActivate()
    {
        journal.Add($"activate {name}");
        if (Activation != null)
            await Activation();
    }

    protected override void OnActivated() => journal.Add($"ready {name}");

    protected override async Task OnDeactivate()
    {
        journal.Add($"deactivate {name}");
        if (Deactivation != null)
            await Deactivation();
    }

    protected override void OnDeactivated() => journal.Add($"ended {name}");

    public override void Tick(float delta, float unscaledDelta)
    {
        journal.Add($"tick {name}");
        Ticked?.Invoke();
    }

    public override void Dispose()
    {
        // Looks at the bag before the base call, so a call that finds it already disposed adds no
        // second entry.
        if (!LifetimeBag.IsDisposed)
            journal.Add($"dispose {name}");
        base.Dispose();
    }

    public override string ToString() => name;
}
