using System.Reactive.Disposables;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// The root of the application's services. While it is active it ticks all active nodes, then the other objects that were registered with
/// it, and then itself.
/// </summary>
public abstract class UpdateNode : ServiceNode, ITickRegistry
{
    readonly List<ITickable> _tickables = [];
    readonly List<IFixedTickable> _fixedTickables = [];
    NodeRuntimeHelper? _driver;

    public IDisposable SubscribeTick(ITickable tickable) => Subscribe(_tickables, tickable);

    public IDisposable SubscribeFixedTick(IFixedTickable tickable) => Subscribe(_fixedTickables, tickable);

    public void AddTick(ITickable tickable) => Add(_tickables, tickable);

    public void AddFixedTick(IFixedTickable tickable) => Add(_fixedTickables, tickable);

    public bool RemoveTick(ITickable tickable) => _tickables.Remove(tickable);

    public bool RemoveFixedTick(IFixedTickable tickable) => _fixedTickables.Remove(tickable);

    protected internal override Task OnActivate()
    {
        _driver = NodeRuntimeHelper.Instance;
        _driver.Updated += Tick;
        _driver.FixedUpdated += FixedTick;
        return Task.CompletedTask;
    }

    protected internal override Task OnDeactivate()
    {
        if (_driver == null)
            return Task.CompletedTask;
        _driver.Updated -= Tick;
        _driver.FixedUpdated -= FixedTick;
        _driver = null;
        return Task.CompletedTask;
    }

    void Tick()
    {
        var (delta, unscaledDelta) = (Time.Delta, Time.UnscaledDelta);
        foreach (var node in AllNodes)
            if (node.State.Value == NodeState.Active)
                Tick(node, delta, unscaledDelta);
        for (var i = 0; i < _tickables.Count; i++)
            Tick(_tickables[i], delta, unscaledDelta);
        Tick(delta, unscaledDelta);
    }

    void FixedTick()
    {
        var (delta, unscaledDelta) = (Time.Delta, Time.UnscaledDelta);
        foreach (var node in AllNodes)
            if (node.State.Value == NodeState.Active)
                FixedTick(node, delta, unscaledDelta);
        for (var i = 0; i < _fixedTickables.Count; i++)
            FixedTick(_fixedTickables[i], delta, unscaledDelta);
        FixedTick(delta, unscaledDelta);
    }

    // A service that fails must not keep the others from being ticked.

    static void Tick(ITickable tickable, float delta, float unscaledDelta)
    {
        try
        {
            tickable.Tick(delta, unscaledDelta);
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
    }

    static void FixedTick(IFixedTickable tickable, float delta, float unscaledDelta)
    {
        try
        {
            tickable.FixedTick(delta, unscaledDelta);
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
    }

    static void Add<T>(List<T> all, T one)
    {
        if (!all.Contains(one))
            all.Add(one);
    }

    static IDisposable Subscribe<T>(List<T> all, T one)
    {
        if (all.Contains(one))
            return Disposable.Empty;
        all.Add(one);
        return Disposable.Create(() => all.Remove(one));
    }
}
