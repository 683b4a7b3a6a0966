namespace SVCore;

/// <summary>A node that offers itself, or objects that it holds, to its siblings and to everything below its parent.</summary>
public abstract class FacadeNode : ServiceNode
{
    /// <summary>What the parent publishes, and under which types.</summary>
    protected internal abstract IEnumerable<(Type Type, object Facade)> GetFacades();
}
