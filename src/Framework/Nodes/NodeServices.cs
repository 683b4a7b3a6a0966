using System.Diagnostics.CodeAnalysis;

namespace SVCore;

/// <summary>Asks for services from the place of a node.</summary>
public static class NodeServices
{
    /// <inheritdoc cref="NodeContainer.Resolve{T}"/>
    public static T Resolve<T>(this ServiceNode node) where T : class => ContainerOf(node).Resolve<T>(node);

    public static bool TryResolve<T>(this ServiceNode node, [NotNullWhen(true)] out T? service) where T : class =>
        ContainerOf(node).TryResolve(node, out service);

    static NodeContainer ContainerOf(ServiceNode node) => node.State.Value != NodeState.Created
        ? node.Container
        : throw new InvalidOperationException("Tree construction is not completed.");
}
