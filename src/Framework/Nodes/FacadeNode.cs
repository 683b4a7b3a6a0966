namespace SVCore;

/// <summary>A node that offers itself or other objects, its facades, to its siblings and to everything below its parent.</summary>
public abstract class FacadeNode : ServiceNode
{
    /// <summary>The facades, and the types by which others find them.</summary>
    protected internal abstract IEnumerable<(Type Type, object Facade)> GetFacades();
}
