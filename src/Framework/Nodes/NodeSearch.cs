namespace SVCore;

public static class NodeSearch
{
    /// <summary>The first node of exactly that type: this one, or one below it, branch by branch.</summary>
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
