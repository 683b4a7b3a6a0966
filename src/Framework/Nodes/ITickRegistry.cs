namespace SVCore;

/// <summary>Ticks objects together with the tree of services, although they are no nodes of it.</summary>
public interface ITickRegistry
{
    /// <summary>Ticks an object until the result is disposed. Adding an object twice does not tick it twice.</summary>
    IDisposable SubscribeTick(ITickable tickable);

    bool RemoveFixedTick(IFixedTickable tickable);

    void AddTick(ITickable tickable);

    bool RemoveTick(ITickable tickable);

    /// <inheritdoc cref="SubscribeTick"/>
    IDisposable SubscribeFixedTick(IFixedTickable tickable);

    void AddFixedTick(IFixedTickable tickable);
}
