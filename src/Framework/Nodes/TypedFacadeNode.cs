using Varnholt.Tools;

namespace SVCore;

/// <summary>A node that offers one facade, under one type.</summary>
public abstract class TypedFacadeNode<T> : FacadeNode where T : class
{
    T? _facade;

    public override string DebugName => $"{GetType().Name} ({typeof(T).GetShortName()})";

    /// <summary>Sets the facade. Call this in <see cref="ServiceNode.OnConstruct"/>.</summary>
    protected void RegisterInParent(T facade) => _facade = facade;

    protected internal override IEnumerable<(Type Type, object Facade)> GetFacades()
    {
        if (_facade != null)
            return [(typeof(T), _facade)];
        throw new InvalidOperationException(
            $"Facade of node {GetType().Name} is not registered. Use {typeof(T).GetShortName()}(facade)");
    }
}
