using System.Reactive.Disposables;
using Engine;

namespace SVCore;

/// <summary>An entry in the list of an <see cref="EventChannel{T}"/>.</summary>
public class EventSubscription(EventHandlerBase handler) : IEventArgs
{
    /// <summary>True when the subscription was ended while its turn was still to come. The delivery drops it when it gets there.</summary>
    public bool IsRemoved { get; internal set; }

    /// <summary>True when the subscription came during a delivery, and does not hear that event.</summary>
    public bool SkipOnce { get; internal set; }

    public EventHandlerBase Handler { get; } = handler;

    /// <summary>The subscriber's handle. Disposing it ends the subscription.</summary>
    public EventSubscriptionHandle Disposer { get; internal set; } = EventSubscriptionHandle.Empty;

    public virtual bool Invoke(IEventArgs? args) => Handler.Invoke(args);

    public virtual bool IsActive => true;

    /// <summary>True when the owner of the subscription is destroyed.</summary>
    public virtual bool IsDead => false;
}

/// <summary>A subscription that ends with a component.</summary>
public sealed class OwnedEventSubscription(Component owner, EventHandlerBase handler) : EventSubscription(handler)
{
    public override bool IsActive => !IsDead && owner.SceneObject.ActiveSelf;

    public override bool IsDead => owner.IsDestroyed;
}

/// <summary>Hands each event on to an observer of the channel's stream.</summary>
public sealed class ObserverSubscription<T>(IObserver<T> observer) : EventSubscription(_nothing), IObserver<T>
    where T : class, IEventArgs
{
    static readonly ActionEventHandler _nothing = new(static () => { });

    public override bool Invoke(IEventArgs? args)
    {
        observer.OnNext((args as T)!);
        return false;
    }

    public void OnNext(T value) => observer.OnNext(value);

    public void OnError(Exception error) => observer.OnError(error);

    public void OnCompleted() => observer.OnCompleted();
}

/// <summary>Ends a subscription when it is disposed, unless the channel has ended it already.</summary>
public sealed class EventSubscriptionHandle : ICancelable
{
    internal static readonly EventSubscriptionHandle Empty = new(null);

    Action? _unsubscribe;

    internal EventSubscriptionHandle(Action? unsubscribe) => _unsubscribe = unsubscribe;

    public bool IsDisposed => _unsubscribe == null;

    internal void Cancel() => _unsubscribe = null;

    public void Dispose()
    {
        var unsubscribe = _unsubscribe;
        _unsubscribe = null;
        unsubscribe?.Invoke();
    }
}
