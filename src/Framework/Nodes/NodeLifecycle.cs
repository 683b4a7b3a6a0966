using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Brings a tree of services to life: builds it from the top down, hands out the services, and then starts the nodes that are switched on,
/// one after the other. A hook that fails is logged, and the others go on. When the start is cancelled, the nodes that were being started
/// end their work again, so that the tree can be started anew.
/// </summary>
public static class NodeLifecycle
{
    /// <summary>Starts a whole tree. Call it once for a root.</summary>
    public static async Task RunAsync(ServiceNode root, CancellationToken token = default)
    {
        root.Container ??= new(root, null);
        ConstructTree(root);
        InjectTree(root);
        var activated = new List<ServiceNode>();
        await ActivateTreeAsync(root, activated, token);
        token.ThrowIfCancellationRequested();
        foreach (var node in activated)
        {
            if (node.State.Value != NodeState.Active)
                continue;
            try
            {
                node.OnActivated();
            }
            catch (Exception error)
            {
                LogFailure("Activate", node, error);
            }
        }
    }

    /// <inheritdoc cref="ServiceNode.AddNode"/>
    public static ServiceNode AddNode(ServiceNode parent, ServiceNode child, bool activeSelf = true)
    {
        NodeAsyncSteps.SetActiveSelf(child, activeSelf);
        NodeAsyncSteps.SetParentActive(child, parent.IsSwitchedOn);
        child.Detachment = Attach(parent, child);
        if (child is FacadeNode facade)
            parent.PendingFacadeRegistrations.Add(() => Publish(parent, facade));
        return parent;
    }

    /// <summary>Links a child into the tree. Disposing the result takes it out again.</summary>
    public static IDisposable Attach(ServiceNode parent, ServiceNode child)
    {
        child.Parent = parent;
        child.Container = new(child, parent.Container);
        child.ChildInsertionPoint = parent.ListEntry;
        var entry = ServiceNode.AllNodes.InsertAfter(child, parent.ChildInsertionPoint);
        child.ListEntry = entry;
        parent.ChildInsertionPoint = entry;
        parent.ChildList.Add(child);
        return Disposable.Create(() =>
        {
            if (parent.ChildInsertionPoint == entry)
                parent.ChildInsertionPoint = entry.Previous;
            parent.ChildList.Remove(child);
            entry.Dispose();
        });
    }

    public static void ConstructTree(ServiceNode node)
    {
        var isNew = node.State.Value == NodeState.Created;
        if (isNew)
        {
            try
            {
                node.OnConstruct();
            }
            catch (Exception error)
            {
                LogFailure("Construct", node, error);
            }
        }
        for (var i = 0; i < node.ChildList.Count; i++)
            if (node.ChildList[i].State.Value == NodeState.Created)
                ConstructTree(node.ChildList[i]);
        if (isNew)
            node.SetState(NodeState.Constructed);
        FlushFacadeRegistrations(node);
    }

    public static void InjectTree(ServiceNode node)
    {
        if (node.State.Value == NodeState.Constructed)
        {
            node.Container.InjectionEnabled = true;
            try
            {
                node.Container.Inject(node, node);
                node.OnInjected();
            }
            catch (Exception error)
            {
                LogFailure("Inject", node, error);
            }
            node.SetState(NodeState.Injected);
        }
        for (var i = 0; i < node.ChildList.Count; i++)
            InjectTree(node.ChildList[i]);
    }

    /// <summary>Starts a node and then its children. Nodes whose work has begun are added to the list.</summary>
    public static async Task ActivateTreeAsync(ServiceNode node, List<ServiceNode> activated, CancellationToken token)
    {
        token.ThrowIfCancellationRequested();
        if (!node.IsSwitchedOn)
            return;
        if (node.Activating)
            throw new InvalidOperationException($"Activation called twice in loop! {node.GetType().FullName} {node.State.Value}");
        node.Activating = true;
        var isStarting = false;
        try
        {
            if (node.State.Value == NodeState.Created)
                ConstructLate(node);
            if (node.State.Value != NodeState.Active)
            {
                isStarting = true;
                await StartWork(node);
                activated.Add(node);
            }
            for (var i = 0; i < node.ChildList.Count && node.IsSwitchedOn; i++)
                await ActivateTreeAsync(node.ChildList[i], activated, token);
            if (!node.IsSwitchedOn)
                return;   // the node was switched off while it started
            node.SetState(NodeState.Active);
            isStarting = false;
        }
        finally
        {
            if (isStarting)
                await TakeBack(node);
            node.Activating = false;
        }
    }

    /// <summary>Ends the work of a node whose start was cancelled, and that of the nodes below it that have started already.</summary>
    static async Task TakeBack(ServiceNode node)
    {
        for (var i = 0; i < node.ChildList.Count; i++)
            if (node.ChildList[i] is { State.Value: NodeState.Active, Deactivating: false } child)
                await TakeBack(child);
        await EndWork(node).IgnoringCancellation();
        node.ActiveBag.Release();
        node.SetState(NodeState.Inactive);
    }

    /// <summary>Ends the work of a node's children, and then that of the node.</summary>
    public static async Task DeactivateTreeAsync(ServiceNode node)
    {
        if (node.IsSwitchedOn)
        {
            Prod.LogWarning($"Strange behaviour. {node.GetType().FullName}");
            return;
        }
        if (node.Deactivating)
            throw new InvalidOperationException($"Deactivation called twice in loop! {node.GetType().FullName}");
        node.Deactivating = true;
        try
        {
            for (var i = 0; i < node.ChildList.Count; i++)
                await DeactivateTreeAsync(node.ChildList[i]);
            if (node.State.Value == NodeState.Active)
                await EndWork(node);
            node.ActiveBag.Release();
            // A node that was never built stays new, so that its first start still builds it.
            if (node.State.Value != NodeState.Created)
                node.SetState(NodeState.Inactive);
        }
        finally
        {
            node.Deactivating = false;
        }
        try
        {
            node.OnDeactivated();
        }
        catch (Exception error)
        {
            LogFailure("Deactivate", node, error);
        }
    }

    static async Task StartWork(ServiceNode node)
    {
        node.PrepareTokens();
        node.IsWorking = true;
        try
        {
            await node.OnActivate();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            LogFailure("Activate", node, error);
        }
    }

    /// <summary>Ends the work of a node only once, even if its start is cancelled while it is switched off.</summary>
    static async Task EndWork(ServiceNode node)
    {
        if (!node.IsWorking)
            return;
        node.IsWorking = false;
        try
        {
            await node.OnDeactivate();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            LogFailure("Deactivate", node, error);
        }
    }

    /// <summary>Builds a node that was added after its parent was built. It gets its services, but cannot offer any to others.</summary>
    static void ConstructLate(ServiceNode node)
    {
        if (node.GetType().IsGenericType(typeof(TypedFacadeNode<>)))
        {
            Prod.LogError($"You are trying to use dynamic creation of '{node.GetType().Name}: FacadeNode<>' "
                + $"in {node.Parent?.GetType().Name}.OnActivate() state. "
                + "Facades creation via AddNode() only allowed in OnConstruct() !");
        }
        ConstructTree(node);
        InjectTree(node);
    }

    static void FlushFacadeRegistrations(ServiceNode node)
    {
        foreach (var register in node.PendingFacadeRegistrations)
            register();
        node.PendingFacadeRegistrations.Clear();
    }

    static void Publish(ServiceNode parent, FacadeNode child)
    {
        foreach (var (type, facade) in child.GetFacades())
            parent.Register(type, facade);
    }

    static void LogFailure(string step, ServiceNode node, Exception error)
    {
        Prod.LogError($"Failed to {step} {node.GetType().Name}");
        Prod.LogException(error);
    }
}
