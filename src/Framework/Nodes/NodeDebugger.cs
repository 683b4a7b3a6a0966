using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace SVCore;

/// <summary>
/// Shows a node to developers as an object of the scene, which is switched on while the node works. It lists the services that the node can
/// get, and how often each was asked for.
/// </summary>
public sealed class NodeDebugger : Behaviour
{
    /// <summary>A line in one of the lists: the name of a type, and a number.</summary>
    public readonly record struct TypeEntry(string Type, int Count);

    readonly CompositeDisposable _bag = [];
    ServiceNode? _node;
    NodeContainer? _container;
    List<TypeEntry>? _services, _usage;

    public string TypeName { get; private set; } = "";

    /// <summary>The last state that the node was seen in.</summary>
    public NodeState State { get; private set; }

    /// <summary>True while the node waits to be switched on.</summary>
    public bool IsIdle => _node?.State.Value is NodeState.Inactive or NodeState.Injected;

    public static NodeDebugger Create(ServiceNode node, NodeContainer container)
    {
        var mirror = new SceneObject(node.DebugName, node.Parent?.DebugObject?.Transform);
        node.DebugObject = mirror;
        var debugger = mirror.Add<NodeDebugger>();
        debugger.Bind(node, container);
        node.Debugger = debugger;
        return debugger;
    }

    public void Bind(ServiceNode node, NodeContainer container)
    {
        _node = node;
        _container = container;
        TypeName = node.GetType().Name;
        container.UsageChanged += ForgetUsage;
        container.Registered += ForgetServices;
        _bag.Add(Disposable.Create(() =>
        {
            container.UsageChanged -= ForgetUsage;
            container.Registered -= ForgetServices;
        }));
        node.State.Subscribe(OnNodeStateChanged).AddTo(_bag);
    }

    /// <summary>How many services of each type the node can get.</summary>
    public IReadOnlyList<TypeEntry> Services() => _services ??= _container == null ? [] :
        [.. _container.ListServices().Select(static service => new TypeEntry(DisplayName(service.Key), service.Value.Count))];

    /// <summary>How often each type was asked for.</summary>
    public IReadOnlyList<TypeEntry> Usage() => _usage ??= _container == null ? [] :
        [.. _container.GetUsageCounts().Select(static usage => new TypeEntry(DisplayName(usage.Key), usage.Value))];

    /// <summary>
    /// The name of a type with its first type argument, such as "List&lt;Int32&gt;", and with the type in which it is nested.
    /// </summary>
    public static string DisplayName(Type type)
    {
        var name = type.GetShortName();
        return type.DeclaringType == null ? name : $"{type.DeclaringType.Name}.{name}";
    }

    protected override void OnDestroy() => _bag.Dispose();

    void OnNodeStateChanged(NodeState state)
    {
        if (IsDestroyed)
            return;
        State = state;
        SceneObject.SetActive(state == NodeState.Active);
    }

    void ForgetServices() => _services = null;

    void ForgetUsage() => _usage = null;
}
