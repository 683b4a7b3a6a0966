using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// A named event and its listeners. They are called by their <see cref="EventOrder"/>, and within that in the order in which they came.
/// Listeners may come and go while the event is delivered. A listener that fails is dropped.
/// </summary>
public class EventChannel<T>(string name) : IObservable<T> where T : class, IEventArgs
{
    const int AddedBeforePurge = 15;   // new listeners after which those are removed whose owner is gone

    // Sorted by order, beginning with Last. Events are delivered from the end of the list to its beginning.
    readonly List<EventSubscription> _subscriptions = [];
    int _cursor = -1;   // the index of the listener that is being called, or -1 between deliveries
    int _addedSincePurge;
    long _lastPurgeFrame;
    EventChannel<EventSubscription>? _listenerAdded;
    EventChannel<T>? _preChannel, _postChannel;

    public string Name { get; } = name;

    /// <summary>Tells each new subscription before it is added.</summary>
    public EventChannel<EventSubscription> ListenerAdded => _listenerAdded ??= new("");

    /// <summary>True when the event has happened and will not come again: whoever subscribes now is told at once.</summary>
    internal bool TellsLateSubscribers { get; set; }

    /// <summary>A channel whose listeners hear every event before those of this one.</summary>
    public EventChannel<T> PreChannel => _preChannel ??= new("");

    /// <summary>A channel whose listeners hear every event after those of this one.</summary>
    public EventChannel<T> PostChannel => _postChannel ??= new("");

    public EventSubscriptionHandle AddListener(Action handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(new ActionEventHandler(handler, flags));

    /// <summary>Adds a handler that is dropped as soon as it answers true.</summary>
    public EventSubscriptionHandle AddListener(Func<bool> handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(new FuncEventHandler(handler, flags));

    public EventSubscriptionHandle AddListener(EventArgAction<T> handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(new ArgActionHandler<T>(handler, flags));

    /// <inheritdoc cref="AddListener(Func{bool}, EventSubscribeFlags)"/>
    public EventSubscriptionHandle AddListener(EventArgFunc<T> handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(new ArgFuncHandler<T>(handler, flags));

    public EventSubscriptionHandle AddListener(EventHandlerBase handler) => AddSubscription(new EventSubscription(handler));

    // A subscription with an owner ends when that component is destroyed.

    public EventSubscriptionHandle AddListener(Component owner, Action handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(owner, new ActionEventHandler(handler, flags));

    /// <inheritdoc cref="AddListener(Func{bool}, EventSubscribeFlags)"/>
    public EventSubscriptionHandle AddListener(Component owner, Func<bool> handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(owner, new FuncEventHandler(handler, flags));

    public EventSubscriptionHandle AddListener(
        Component owner, EventArgAction<T> handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(owner, new ArgActionHandler<T>(handler, flags));

    /// <inheritdoc cref="AddListener(Func{bool}, EventSubscribeFlags)"/>
    public EventSubscriptionHandle AddListener(
        Component owner, EventArgFunc<T> handler, EventSubscribeFlags flags = EventSubscribeFlags.None) =>
        AddListener(owner, new ArgFuncHandler<T>(handler, flags));

    public EventSubscriptionHandle AddListener(Component owner, EventHandlerBase handler) =>
        AddSubscription(new OwnedEventSubscription(owner, handler));

    /// <summary>Subscribes to the channel as a stream of its arguments.</summary>
    public IDisposable Subscribe(IObserver<T> observer) => AddSubscription(new ObserverSubscription<T>(observer));

    public void RemoveListener(Action handler) => RemoveCallsOf(handler);

    public void RemoveListener(Func<bool> handler) => RemoveCallsOf(handler);

    public void RemoveListener(EventArgAction<T> handler) => RemoveCallsOf(handler);

    public void RemoveListener(EventArgFunc<T> handler) => RemoveCallsOf(handler);

    /// <summary>Removes all handlers that are methods of this component.</summary>
    public void RemoveListener(Component target) => RemoveTarget(target);

    public void RemoveListener(EventSubscription subscription)
    {
        var index = _subscriptions.IndexOf(subscription);
        if (index >= 0)
            RemoveAt(index);
    }

    public void RemoveAllListeners()
    {
        _subscriptions.Clear();
        if (_cursor >= 0)
            _cursor = 0;   // a delivery that is under way ends here
    }

    public void Invoke(T? args = null)
    {
        if (_cursor >= 0)
        {
            Prod.LogError("Double event invoke detected: " + Name);
            return;
        }
        args ??= CoreEventArgs.Empty as T;
        _preChannel?.Invoke(args);
        Deliver(args);
        _postChannel?.Invoke(args);
    }

    void Deliver(T? args)
    {
        _addedSincePurge = 0;
        try
        {
            for (_cursor = _subscriptions.Count - 1; _cursor >= 0; _cursor--)
            {
                var subscription = _subscriptions[_cursor];
                var isOver = subscription.IsRemoved || subscription.IsDead;
                if (!isOver && !subscription.SkipOnce && Hears(subscription))
                    isOver = Tell(subscription, args);
                subscription.SkipOnce = false;
                // The handler may have emptied the channel or removed itself.
                if ((isOver || subscription.IsRemoved) && _cursor < _subscriptions.Count && _subscriptions[_cursor] == subscription)
                    TakeOut(_cursor);
            }
        }
        finally
        {
            _cursor = -1;
        }
    }

    static bool Hears(EventSubscription subscription) =>
        (subscription.Handler.Flags & EventSubscribeFlags.IgnoreEventsOnInactiveOwner) == 0 || subscription.IsActive;

    /// <summary>Calls a listener. True when its subscription has to end.</summary>
    static bool Tell(EventSubscription subscription, T? args)
    {
        try
        {
            return subscription.Invoke(args);
        }
        catch (Exception error)
        {
            Prod.LogException(error);
            Prod.LogError("Event detached by exception!");
            return true;
        }
    }

    static void TellLate(EventSubscription subscription)
    {
        try
        {
            subscription.Invoke(CoreEventArgs.Empty);
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
    }

    EventSubscriptionHandle AddSubscription(EventSubscription subscription)
    {
        _addedSincePurge++;
        _listenerAdded?.Invoke(subscription);
        if (TellsLateSubscribers)
            TellLate(subscription);
        var handler = subscription.Handler;
        if ((handler.Flags & EventSubscribeFlags.OneSubscriberFromOneTarget) != 0)
            RemoveTarget(handler.Delegate.Target);
        subscription.Disposer = new(() => RemoveListener(subscription));
        Insert(subscription);
        PurgeDeadListeners();
        return subscription.Disposer;
    }

    /// <summary>Inserts a subscription before those of the same order, so that the earlier ones are called first.</summary>
    void Insert(EventSubscription subscription)
    {
        var index = 0;
        while (index < _subscriptions.Count && _subscriptions[index].Handler.Order < subscription.Handler.Order)
            index++;
        _subscriptions.Insert(index, subscription);
        if (index > _cursor)
            return;
        _cursor++;
        subscription.SkipOnce = true;
    }

    void RemoveCallsOf(Delegate handler)
    {
        for (var i = _subscriptions.Count - 1; i >= 0; i--)
            if (_subscriptions[i].Handler.Calls(handler))
                RemoveAt(i);
    }

    void RemoveTarget(object? target)
    {
        for (var i = _subscriptions.Count - 1; i >= 0; i--)
            if (_subscriptions[i].Handler.HasTarget(target))
                RemoveAt(i);
    }

    void RemoveAt(int index)
    {
        if (index > _cursor)
            TakeOut(index);
        else
            _subscriptions[index].IsRemoved = true;
    }

    void TakeOut(int index)
    {
        _subscriptions[index].Disposer.Cancel();
        _subscriptions.RemoveAt(index);
    }

    void PurgeDeadListeners()
    {
        if (_addedSincePurge <= AddedBeforePurge && Time.FrameCount - _lastPurgeFrame <= 2 * App.TargetFrameRate)
            return;
        _lastPurgeFrame = Time.FrameCount;
        _addedSincePurge = 0;
        for (var i = _subscriptions.Count - 1; i >= 0; i--)
            if (_subscriptions[i].IsDead)
                RemoveAt(i);
    }
}

/// <summary>An event without data.</summary>
public sealed class NamedEvent(string name) : EventChannel<CoreEventArgs.EmptyArgs>(name);
