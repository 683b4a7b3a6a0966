namespace SVCore;

/// <summary>How far a <see cref="ServiceNode"/> has come. Once it was active it alternates between the last two.</summary>
public enum NodeState
{
    Created = 0,

    /// <summary>It has built its children and registered its services.</summary>
    Constructed = 1,

    /// <summary>It has the services that it asked for.</summary>
    Injected = 2,

    /// <summary>It and everything below it that is switched on are at work.</summary>
    Active = 3,

    Inactive = 4,
}
