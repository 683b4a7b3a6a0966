using System.Runtime.CompilerServices;

namespace SVCore;

/// <summary>A handler of an event. The derived classes make all kinds of methods look alike.</summary>
public abstract class EventHandlerBase(Delegate handler, EventSubscribeFlags flags)
{
    public EventSubscribeFlags Flags { get; } = flags;

    public EventOrder Order { get; } = OrderOf(flags);

    /// <summary>The subscriber's method.</summary>
    public Delegate Delegate { get; } = handler;

    /// <summary>Calls the handler. True when the subscription is to end.</summary>
    public abstract bool Invoke(IEventArgs? args);

    internal bool Calls(Delegate other) => ReferenceEquals(Delegate.Target, other.Target) && Delegate.Method == other.Method;

    /// <summary>
    /// True when the handler belongs to this object. Functions that one lambda has made at different times count as the same target.
    /// </summary>
    internal bool HasTarget(object? target)
    {
        var own = Delegate.Target;
        if (ReferenceEquals(own, target))
            return true;
        if (own == null || target == null || own.GetType() != target.GetType())
            return false;
        return own.GetType().IsDefined(typeof(CompilerGeneratedAttribute), inherit: false);
    }

    static EventOrder OrderOf(EventSubscribeFlags flags)
    {
        if ((flags & EventSubscribeFlags.SetOrderFirst) != 0)
            return EventOrder.First;
        if ((flags & EventSubscribeFlags.SetOrderBeforeNormal) != 0)
            return EventOrder.BeforeNormal;
        if ((flags & EventSubscribeFlags.SetOrderAfterNormal) != 0)
            return EventOrder.AfterNormal;
        return (flags & EventSubscribeFlags.SetOrderLast) != 0 ? EventOrder.Last : EventOrder.Normal;
    }
}

public sealed class ActionEventHandler(Action action, EventSubscribeFlags flags = EventSubscribeFlags.None)
    : EventHandlerBase(action, flags)
{
    public override bool Invoke(IEventArgs? args)
    {
        action();
        return false;
    }
}

public sealed class FuncEventHandler(Func<bool> function, EventSubscribeFlags flags = EventSubscribeFlags.None)
    : EventHandlerBase(function, flags)
{
    public override bool Invoke(IEventArgs? args) => function();
}

public sealed class ArgActionHandler<T>(EventArgAction<T> action, EventSubscribeFlags flags = EventSubscribeFlags.None)
    : EventHandlerBase(action, flags) where T : class, IEventArgs
{
    public override bool Invoke(IEventArgs? args)
    {
        action((args as T)!);
        return false;
    }
}

public sealed class ArgFuncHandler<T>(EventArgFunc<T> function, EventSubscribeFlags flags = EventSubscribeFlags.None)
    : EventHandlerBase(function, flags) where T : class, IEventArgs
{
    public override bool Invoke(IEventArgs? args) => function((args as T)!);
}
