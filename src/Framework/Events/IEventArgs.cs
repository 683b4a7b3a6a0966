namespace SVCore;

/// <summary>Marks the arguments that an <see cref="EventChannel{T}"/> can carry.</summary>
public interface IEventArgs;

public delegate void EventArgAction<in T>(T args) where T : class, IEventArgs;

/// <summary>A handler that ends its subscription by answering true.</summary>
public delegate bool EventArgFunc<in T>(T args) where T : class, IEventArgs;
