namespace SVCore;

public static class NodeSearch
{
    /// <summary>The first node of exactly this type, which can be the given node itself or one below it.</summary>
    public static ServiceNode? FindNode(this ServiceNode node, Type type)
    {
        if (node.GetType() == type)
            return node;
        foreach (var child in node.Children)
            if (child.FindNode(type) is { } found)
                return found;
        return null;
    }

    /// <inheritdoc cref="FindNode(ServiceNode, Type)"/>
    public static T? FindNode<T>(this ServiceNode node) where T : ServiceNode => (T?)node.FindNode(typeof(T));
}
