namespace Game.Level;

/// <summary>Holds parts of a level still for as long as anybody asks for it.</summary>
public interface IGameplayEffects
{
    bool IsActive(FreezeKind kind);

    /// <summary>Holds something still until the result is disposed.</summary>
    IDisposable Request(FreezeKind kind);

    /// <summary>Tells whether an effect is active, at once and with every request that comes or goes. Values can repeat.</summary>
    IObservable<bool> Observe(FreezeKind kind);
}
