namespace SVCore;

/// <summary>Marks what an <see cref="EventChannel{T}"/> can carry.</summary>
public interface IEventArgs;

public delegate void EventArgAction<in T>(T args) where T : class, IEventArgs;

/// <summary>True ends the subscription.</summary>
public delegate bool EventArgFunc<in T>(T args) where T : class, IEventArgs;
