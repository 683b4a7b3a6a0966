using System.Diagnostics.CodeAnalysis;

namespace SVCore;

/// <summary>Lets a node ask for services that it or the nodes above it have.</summary>
public static class NodeServices
{
    /// <inheritdoc cref="NodeContainer.Resolve{T}"/>
    public static T Resolve<T>(this ServiceNode node) where T : class => ContainerOf(node).Resolve<T>(node);

    public static bool TryResolve<T>(this ServiceNode node, [NotNullWhen(true)] out T? service) where T : class =>
        ContainerOf(node).TryResolve(node, out service);

    static NodeContainer ContainerOf(ServiceNode node)
    {
        if (node.State.Value == NodeState.Created)
            throw new InvalidOperationException("Tree construction is not completed.");
        return node.Container;
    }
}
