using System.Linq;
using System.Threading;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Switches single nodes on and off while the tree runs, and ends them.</summary>
public static class NodeAsyncSteps
{
    /// <summary>Switches a node on or off, and starts or ends its work and that of everything below it.</summary>
    public static async Task SetActiveAsync(this ServiceNode node, bool active, CancellationToken token = default)
    {
        var was = node.IsSwitchedOn;
        SetActiveSelf(node, active);
        if (node.IsSwitchedOn == was && node.IsActive == active)
            return;
        if (!active)
        {
            await NodeLifecycle.DeactivateTreeAsync(node);
            return;
        }
        var activated = new List<ServiceNode>();
        await NodeLifecycle.ActivateTreeAsync(node, activated, token);
        foreach (var each in activated)
            if (each.State.Value == NodeState.Active)
                each.OnActivated();
    }

    /// <summary>Only notes that a node is switched on or off. Its work begins or ends with <see cref="SetActiveAsync"/>.</summary>
    public static void SetActiveSelf(ServiceNode node, bool active)
    {
        if (node.ActiveSelf == active)
            return;
        node.ActiveSelf = active;
        foreach (var child in node.ChildList)
            SetParentActive(child, node.IsSwitchedOn);
    }

    public static void SetParentActive(ServiceNode node, bool active)
    {
        if (node.ParentActive == active)
            return;
        node.ParentActive = active;
        foreach (var child in node.ChildList)
            SetParentActive(child, node.IsSwitchedOn);
    }

    /// <summary>Ends the node's work, waits for it, and disposes the node.</summary>
    public static async Task DestroyAsync(this ServiceNode node)
    {
        await node.SetActiveAsync(false);
        node.Dispose();
    }

    public static Task DestroyChildrenAsync(this ServiceNode node) => node.DestroyChildrenAsync<ServiceNode>();

    /// <summary>Ends and disposes the children of this type.</summary>
    public static async Task DestroyChildrenAsync<T>(this ServiceNode node) where T : ServiceNode
    {
        foreach (var child in node.ChildList.OfType<T>().Reverse().ToList())
            await child.SetActiveAsync(false);
        foreach (var child in node.ChildList.OfType<T>().Reverse().ToList())
            child.Dispose();
    }

    /// <summary>Disposes a node like <see cref="ServiceNode.Dispose"/>, but waits until its work has ended.</summary>
    public static async Task DisposeAsync(this ServiceNode node)
    {
        if (node.LifetimeBag.IsDisposed)
            return;
        if (node.IsActive)
            await node.SetActiveAsync(false);
        for (var i = node.ChildList.Count - 1; i >= 0; i--)
            node.ChildList[i].Dispose();
        Finish(node);
    }

    public static void Destroy(ServiceNode node) => node.Dispose();

    internal static void DisposeNode(ServiceNode node)
    {
        if (node.LifetimeBag.IsDisposed)
            return;
        if (node.IsActive)
            node.SetActiveAsync(false).Forget();
        for (var i = node.ChildList.Count - 1; i >= 0; i--)
        {
            try
            {
                node.ChildList[i].Dispose();
            }
            catch (Exception error)
            {
                Prod.LogException(error);
            }
        }
        Finish(node);
    }

    static void Finish(ServiceNode node)
    {
        node.ActiveBag.End();
        node.LifetimeBag.End();
        node.ChildList.Clear();
        node.Detachment?.Dispose();
    }
}
