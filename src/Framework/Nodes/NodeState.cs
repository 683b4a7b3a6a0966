namespace SVCore;

/// <summary>How far a <see cref="ServiceNode"/> has come. After its start it alternates between active and inactive.</summary>
public enum NodeState
{
    Created = 0,

    /// <summary>The node has built its children and registered its services.</summary>
    Constructed = 1,

    /// <summary>The node has the services that it has asked for.</summary>
    Injected = 2,

    /// <summary>The node is at work, and so are all nodes below it that are switched on.</summary>
    Active = 3,

    Inactive = 4,
}
