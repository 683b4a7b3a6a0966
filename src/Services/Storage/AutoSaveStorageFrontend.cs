using System.Reactive;

namespace Services.Storage;

/// <summary>A stored object that is saved soon after each of its changes.</summary>
/// <inheritdoc cref="TypedStorageFrontend{T}"/>
public abstract class AutoSaveStorageFrontend<T> : TypedStorageFrontend<T> where T : AutoSaveStorageFrontend<T>, new()
{
    IDisposable? _changes;

    protected abstract IObservable<Unit> ObserveChanges();

    protected override void OnInitialized()
    {
        _changes?.Dispose();
        _changes = ObserveChanges().Subscribe(_ => SetDirty(true));
        base.OnInitialized();
    }

    public override void Dispose()
    {
        base.Dispose();
        _changes?.Dispose();
        GC.SuppressFinalize(this);
    }
}
