using System.Linq;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A node that offers any number of facades, each under its own type.</summary>
public abstract class FacadeGroupNode : FacadeNode
{
    readonly List<(Type Type, object Facade)> _facades = [];

    public override string DebugName
    {
        get
        {
            var facades = _facades.Count == 0 ? "empty" : string.Join(", ", _facades.Select(static facade => facade.Type.GetShortName()));
            return $"{GetType().Name} ({facades})";
        }
    }

    /// <summary>
    /// Offers a facade. Call this in <see cref="ServiceNode.OnConstruct"/>. A second facade of the same type replaces the first.
    /// </summary>
    protected void RegisterInParent<T>(T facade) where T : class
    {
        var index = _facades.FindIndex(static known => known.Type == typeof(T));
        if (index < 0)
            _facades.Add((typeof(T), facade));
        else
            _facades[index] = (typeof(T), facade);
    }

    protected internal override IEnumerable<(Type Type, object Facade)> GetFacades()
    {
        if (_facades.Count == 0)
            throw new InvalidOperationException($"Facade of node {GetType().Name} is not registered. Use RegisterInParent(facade)");
        return _facades;
    }
}
