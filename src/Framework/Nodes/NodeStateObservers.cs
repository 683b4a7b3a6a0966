using System.Reactive;
using System.Reactive.Threading.Tasks;
using Engine.Streams;

namespace SVCore;

public static class NodeStateObservers
{
    /// <summary>Tells each time that the node becomes active.</summary>
    /// <param name="includeCurrent">Tells it also at once when the node is active already.</param>
    public static IObservable<Unit> ObserveActivation(this ServiceNode node, bool includeCurrent)
    {
        var states = includeCurrent ? node.State : node.State.Skip(1);
        return states.Where(static state => state == NodeState.Active).Select(static _ => Unit.Default);
    }

    /// <summary>Ends when the node is active. The task is cancelled when the node is disposed before.</summary>
    public static Task WaitActivatedAsync(this ServiceNode node)
    {
        if (node.State.Value == NodeState.Active)
            return Task.CompletedTask;
        return node.State.Where(static state => state == NodeState.Active).Take(1).ToTask(node.LifetimeToken);
    }
}
