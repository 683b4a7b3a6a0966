using System.Reactive;
using System.Reactive.Threading.Tasks;
using Engine.Streams;

namespace SVCore;

public static class NodeStateObservers
{
    /// <summary>One notification each time the node becomes active.</summary>
    /// <param name="includeCurrent">Also at once when it is active already.</param>
    public static IObservable<Unit> ObserveActivation(this ServiceNode node, bool includeCurrent) =>
        (includeCurrent ? node.State : node.State.Skip(1)).Where(static state => state == NodeState.Active).Select(static _ => Unit.Default);

    /// <summary>Ends when the node is active; cancelled when it is disposed before.</summary>
    public static Task WaitActivatedAsync(this ServiceNode node) => node.State.Value == NodeState.Active
        ? Task.CompletedTask
        : node.State.Where(static state => state == NodeState.Active).Take(1).ToTask(node.LifetimeToken);
}
