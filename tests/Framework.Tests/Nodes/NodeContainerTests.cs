/*
 * Checks how services are registered in nodes, found, injected and offered to neighbours. Place
 * lets a test write OnConstruct as a lambda, and Start runs the tree to its end, because services
 * cannot be resolved while it is still being constructed. A search begins in the node's own
 * container and goes on in those above it. Facade nodes register in their parent instead, which is
 * how their siblings come to find them.
 */
using SVCore;

namespace Framework.Tests.Nodes;

public class NodeContainerTests : FrameworkTest
{
    interface IStore;

    sealed class Store : IStore;

    class Customer : IInjectable;

    /// <summary>
    /// A derived type, to show that a service reserved for Customer is given to its subtypes too.
    /// </summary>
    sealed class RegularCustomer : Customer;

    sealed class Place(Action<ServiceNode> construct) : ServiceNode
    {
        protected override void OnConstruct() => construct(this);
    }

    static T Start<T>(T root) where T : ServiceNode
    {
        // Waits in place and throws the original exception without an AggregateException around
        // it; Assert.Throws below depends on the exact type.
        NodeLifecycle.RunAsync(root).GetAwaiter().GetResult();
        return root;
    }

    [Fact]
    public void Services_are_found_by_their_exact_type_here_and_then_above()
    {
        var (near, far) = (new Store(), new Store());
        // Registered as Store alone. A search for IStore passes it by, although it implements that
        // interface, and finds the one in the root.
        var child = new Place(node => node.Register<Store>(near));
        var root = Start(new Place(node =>
        {
            node.Register<IStore>(far);
            node.Register<Store>(far);
            node.AddNode(child);
        }));

        Assert.Same(near, child.Resolve<Store>());
        Assert.Same(far, child.Resolve<IStore>());
        Assert.Same(far, root.Resolve<Store>());
        Assert.Same(child.Container, child.Resolve<NodeContainer>());
        // ResolveAll collects from every level, the nearest first.
        Assert.Equal([near, far], child.Container.ResolveAll<Store>(child));
    }

    [Fact]
    public void Some_services_are_there_for_some_only()
    {
        var (special, common) = (new Store(), new Store());
        var container = Start(new Place(node =>
        {
            // The restricted service comes first but is skipped for a requester of another type
            // and when no requester is given.
            node.Register<IStore>(special).OnlyFor(typeof(Customer));
            node.Register<IStore>(common);
        })).Container;

        Assert.Same(special, container.Resolve<IStore>(new RegularCustomer()));
        Assert.Same(common, container.Resolve<IStore>(new object()));
        Assert.Same(common, container.Resolve<IStore>());
    }

    [Fact]
    public void What_is_missing_is_named_with_who_asked_and_where()
    {
        var child = new Place(static _ => { });
        Start(new Place(node => node.AddNode(child)));

        Assert.False(child.TryResolve<IStore>(out _));
        var typed = Assert.Throws<InvalidOperationException>(() => child.Resolve<IStore>());
        // A node that resolves for itself is named as both requester and place. Asked through the
        // container without a requester, the first name stays empty.
        Assert.Equal($"Service IStore not found for requester '{typeof(Place).FullName}' in '{typeof(Place).FullName}'", typed.Message);
        var byType = Assert.Throws<InvalidOperationException>(() => child.Container.Resolve(typeof(IStore)));
        Assert.Equal($"Service IStore not found for requester '' in '{typeof(Place).FullName}' node container", byType.Message);
    }

    [Fact]
    public void Nothing_can_be_asked_while_the_tree_is_built()
    {
        Exception? early = null, earlyInContainer = null;
        Start(new Place(node =>
        {
            // The exceptions are caught inside the lambda, because one that leaves OnConstruct is
            // logged by the lifecycle and would not reach the test.
            early = Record.Exception(() => node.Resolve<IStore>());
            earlyInContainer = Record.Exception(() => node.Container.Resolve<IStore>());
        }));
        Assert.Equal("Tree construction is not completed.", early?.Message);
        Assert.Equal("Error! Dependency injection can only be used after the 'OnConstruct()' stage!", earlyInContainer?.Message);
    }

    /// <summary>
    /// Gets its fields and a marked method filled by injection. A List&lt;string&gt; receives the
    /// registered strings together. Told grows with every call of Take, so a second call would
    /// show, and it compares with _store, so the fields must be filled before the method runs.
    /// </summary>
    class Needy : IInjectable
    {
        [InjectMark] readonly IStore _store = null!;
        [InjectMark] readonly List<string> _notes = null!;

        public IStore Store => _store;
        public string? Told { get; private set; }

        [InjectMark]
        protected virtual void Take(IStore store, List<string> notes) => Told += $"{store == _store} {string.Join("+", _notes)} {notes.Count};";
    }

    sealed class Needier : Needy
    {
        [InjectMark] readonly Store _own = null!;

        public Store Own => _own;

        /// <summary>
        /// The override carries no mark of its own. It must still be called, and only once, though
        /// the mark sits on the base method.
        /// </summary>
        protected override void Take(IStore store, List<string> notes) => base.Take(store, notes);
    }

    [Fact]
    public void Marked_members_are_filled_and_marked_methods_called_once()
    {
        var store = new Store();
        var child = new Place(node => node.Register("near"));
        Start(new Place(node =>
        {
            // One object registered under two types: both fields of the target must hold this same
            // instance.
            node.Register(store, [typeof(IStore), typeof(Store)]);
            // "far" is registered twice but reaches the list once, after "near" from the closer
            // container; hence "near+far" and a count of 2.
            node.Register("far");
            node.Register("far");
            node.AddNode(child);
        }));
        var target = new Needier();

        child.Container.Inject(target, child);

        Assert.Same(store, target.Store);
        Assert.Same(store, target.Own);
        Assert.Equal("True near+far 2;", target.Told);
    }

    sealed class Shop : TypedFacadeNode<IStore>, IStore
    {
        protected override void OnConstruct() => RegisterInParent(this);
    }

    sealed class Mall : FacadeGroupNode
    {
        protected override void OnConstruct()
        {
            RegisterInParent("first");
            RegisterInParent(new Store());
            // Later registrations win: whoever asks for a single string gets "second".
            RegisterInParent("second");
        }
    }

    sealed class EmptyMall : FacadeGroupNode
    {
        protected override void OnConstruct() { }
    }

    /// <summary>
    /// Is added ahead of the facades it needs. That works because injection begins when the whole
    /// tree has been constructed.
    /// </summary>
    sealed class Visitor : ServiceNode
    {
        [InjectMark] readonly IStore _store = null!;
        [InjectMark] readonly string _text = null!;

        public (IStore, string) Found => (_store, _text);

        protected override void OnConstruct() { }
    }

    [Fact]
    public void Facades_are_there_for_their_siblings_whatever_came_first()
    {
        var (visitor, shop, mall) = (new Visitor(), new Shop(), new Mall());
        var root = Start(new Place(node => node.AddNode(visitor).AddNode(shop).AddNode(mall)));

        // The store is the shop, since the mall offers its own under Store and not under IStore.
        Assert.Equal((shop, "second"), visitor.Found);
        Assert.True(root.TryResolve<Store>(out _));
        // The name lists the types offered, and String appears once despite two strings.
        Assert.Equal("Mall (String, Store)", mall.DebugName);
        Assert.Equal("Shop (IStore)", shop.DebugName);
        Assert.Equal("EmptyMall (empty)", new EmptyMall().DebugName);
        Assert.Same(shop, root.FindNode<Shop>());
        Assert.Null(root.FindNode<FacadeNode>());
    }

    [Fact]
    public void A_facade_node_without_a_facade_stops_the_start()
    {
        // A missing facade ends the start with an exception, unlike an exception thrown in a
        // node's own OnConstruct, which is logged while the tree goes on.
        var error = Assert.Throws<InvalidOperationException>(() => Start(new Place(node => node.AddNode(new EmptyMall()))));
        Assert.Equal("Facade of node EmptyMall is not registered. Use RegisterInParent(facade)", error.Message);
    }

    [Fact]
    public void A_mirror_shows_developers_a_node_while_it_works()
    {
        var node = new Place(static _ => { });
        // The node is added switched off, so its mirror starts out inactive and idle and must
        // follow when the node is activated.
        var root = Start(new Place(place => place.AddNode(node, false)));
        var mirror = NodeDebugger.Create(node, node.Container);
        Assert.False(mirror.SceneObject.ActiveSelf);
        Assert.True(mirror.IsIdle);

        node.SetActiveAsync(true).GetAwaiter().GetResult();
        Assert.True(mirror.SceneObject.ActiveSelf);
        Assert.Empty(mirror.Services());
        // Registered after the start, so the mirror has to look up the services when asked. It
        // lists the node's own first and then those of the root.
        root.Register<List<int>>([]);
        node.Register<IStore>(new Store());
        Assert.Equal([new("NodeContainerTests.IStore", 1), new("List`1<Int32>", 1)], mirror.Services());
    }
}
