namespace SVCore;

/// <summary>Lets objects that are no nodes be ticked with the tree of services.</summary>
public interface ITickRegistry
{
    /// <summary>Until the result is disposed. One that is registered already stays as it is.</summary>
    IDisposable SubscribeTick(ITickable tickable);

    bool RemoveFixedTick(IFixedTickable tickable);

    void AddTick(ITickable tickable);

    bool RemoveTick(ITickable tickable);

    /// <inheritdoc cref="SubscribeTick"/>
    IDisposable SubscribeFixedTick(IFixedTickable tickable);

    void AddFixedTick(IFixedTickable tickable);
}
