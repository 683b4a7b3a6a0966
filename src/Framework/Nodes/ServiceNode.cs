using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools.Collections;

namespace SVCore;

/// <summary>
/// A long-lived service of the application, such as storage or the connection to the server. Services form one tree: a node builds its
/// children, offers services to everything below it, and is started, switched and ended together with its branch.
/// </summary>
/// <remarks>
/// The hooks of a node run in this order: <see cref="OnConstruct"/>, <see cref="OnInjected"/>, <see cref="OnActivate"/>,
/// <see cref="OnActivated"/>, later <see cref="OnDeactivate"/> and <see cref="OnDeactivated"/>. <see cref="NodeLifecycle"/> and
/// <see cref="NodeAsyncSteps"/> call them.
/// </remarks>
public abstract class ServiceNode : IInjectable, ITickable, IFixedTickable, IDisposable
{
    readonly ReactiveValue<NodeState> _state = new(NodeState.Created);
    CancellationTokenSource? _lifetimeSource, _activeSource;
    bool _endsLifetimeToken;

    static ServiceNode() => GameLoop.OnReset(static () => AllNodes = new());

    /// <summary>All nodes below a root, in the order in which they are ticked.</summary>
    public static LinkedListWithInsert<ServiceNode> AllNodes { get; private set; } = new();

    /// <summary>The object that shows this node in the scene when a developer has asked for it.</summary>
    public SceneObject? DebugObject { get; internal set; }

    public NodeDebugger? Debugger { get; internal set; }

    public ServiceNode? Parent { get; internal set; }

    /// <summary>
    /// The services that this node offers, and its way to those of the nodes above. A root gets its container when it starts.
    /// </summary>
    public NodeContainer Container { get; internal set; } = null!;

    public IReadOnlyList<ServiceNode> Children => ChildList;

    public IReadOnlyReactiveValue<NodeState> State => _state;

    public bool IsActive => _state.Value == NodeState.Active && IsSwitchedOn;

    /// <summary>Whether the node itself is switched on, which <see cref="NodeAsyncSteps.SetActiveAsync"/> changes.</summary>
    public bool ActiveSelf { get; internal set; } = true;

    /// <summary>True while all nodes above are switched on.</summary>
    public bool ParentActive { get; internal set; } = true;

    /// <summary>Members of this bag end when the node is disposed.</summary>
    public CompositeDisposable LifetimeBag { get; } = [];

    /// <summary>Members of this bag end whenever the node is switched off.</summary>
    public CompositeDisposable ActiveBag { get; } = [];

    /// <summary>Cancelled when the node is disposed, if it was ever active.</summary>
    public CancellationToken LifetimeToken
    {
        get
        {
            if (_endsLifetimeToken && LifetimeBag.IsDisposed)
                return new(canceled: true);
            _lifetimeSource ??= new();
            return _lifetimeSource.Token;
        }
    }

    /// <summary>Cancelled when the node is switched off or disposed. Afterwards there is a new token.</summary>
    public CancellationToken ActiveToken
    {
        get
        {
            _activeSource ??= new();
            return _activeSource.Token;
        }
    }

    /// <summary>The name that developers see.</summary>
    public virtual string DebugName => GetType().Name;

    /// <summary>Builds the children and registers the node's services. Services of others cannot be used yet.</summary>
    protected internal abstract void OnConstruct();

    /// <summary>Called when the members with an <see cref="InjectMark"/> are filled.</summary>
    protected internal virtual void OnInjected() { }

    /// <summary>Starts the work of the node. The nodes below wait for it.</summary>
    protected internal virtual Task OnActivate() => Task.CompletedTask;

    /// <summary>Called when all nodes that were started together are ready.</summary>
    protected internal virtual void OnActivated() { }

    /// <summary>Ends the work of the node. The nodes below have ended theirs.</summary>
    protected internal virtual Task OnDeactivate() => Task.CompletedTask;

    protected internal virtual void OnDeactivated() { }

    public virtual void Tick(float delta, float unscaledDelta) { }

    public virtual void FixedTick(float fixedDelta, float fixedUnscaledDelta) { }

    public virtual void Dispose()
    {
        NodeAsyncSteps.DisposeNode(this);
        GC.SuppressFinalize(this);
    }

    /// <summary>Adds a child, which comes to life with the tree. Call this in <see cref="OnConstruct"/>.</summary>
    public ServiceNode AddNode(ServiceNode child, bool activeSelf = true) => NodeLifecycle.AddNode(this, child, activeSelf);

    public NodeContainer.Registration Register(Type type, object instance) => Container.Register(type, instance);

    public NodeContainer.Registration Register<T>(T instance) where T : class => Container.Register(instance);

    /// <summary>Registers the instance once for each type, in their order.</summary>
    public NodeContainer.Registration[] Register(object instance, IReadOnlyList<Type> types) =>
        [.. types.Select(type => Container.Register(type, instance))];

    internal List<ServiceNode> ChildList { get; } = [];

    /// <summary>Disposing it takes the node out of its parent and out of <see cref="AllNodes"/>.</summary>
    internal IDisposable? Detachment { get; set; }

    internal LinkedListWithInsert<ServiceNode>.ListNode? ListEntry { get; set; }

    /// <summary>The next child is ticked right after this entry.</summary>
    internal LinkedListWithInsert<ServiceNode>.ListNode? ChildInsertionPoint { get; set; }

    /// <summary>These register the services of <see cref="FacadeNode"/> children here, once the children are built.</summary>
    internal List<Action> PendingFacadeRegistrations { get; } = [];

    internal bool Activating { get; set; }

    internal bool Deactivating { get; set; }

    /// <summary>True from the beginning of the node's work to its end.</summary>
    internal bool IsWorking { get; set; }

    internal bool IsSwitchedOn => ActiveSelf && ParentActive && !LifetimeBag.IsDisposed;

    internal void SetState(NodeState state) => _state.Value = state;

    /// <summary>Ties the tokens to the two bags, for the activation that begins now.</summary>
    internal void PrepareTokens()
    {
        if (!_endsLifetimeToken)
        {
            _endsLifetimeToken = true;
            LifetimeBag.Add(Disposable.Create(() => End(ref _lifetimeSource)));
        }
        ActiveBag.Add(Disposable.Create(() => End(ref _activeSource)));
    }

    static void End(ref CancellationTokenSource? source)
    {
        var ended = source;
        source = null;
        if (ended == null)
            return;
        try
        {
            ended.Cancel();
        }
        finally
        {
            ended.Dispose();
        }
    }
}
