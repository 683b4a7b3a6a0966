using Varnholt.Tools;

namespace Services.Storage;

/// <summary>A stored object whose marked members are stored as they are.</summary>
/// <typeparam name="T">The derived type itself.</typeparam>
public abstract class TypedStorageFrontend<T> : StorageFrontend where T : TypedStorageFrontend<T>, new()
{
    const int SparesAtOnce = 2;

    LinkedList<T>? _snapshots;   // copies that are free for the next saves

    public override int Version => 1;

    protected override async Task LoadAsync(EncryptedObjectStorage storage)
    {
        try
        {
            var result = await storage.LoadAsync(StorageKey, Version, (T)this);
            if (result.Status == StorageStatus.Failed)
                BeginAnew(storage);
        }
        catch (OperationCanceledException)
        {
            return;   // the storage was closed, and this object with it
        }
        catch (Exception error)
        {
            Prod.LogException(new InvalidOperationException($"Error while reading storage backend of {StorageKey}({typeof(T)})", error));
            BeginAnew(storage);
        }
        CompleteInitialization();
    }

    protected internal override async Task<StorageSaveResult> SaveAsync(EncryptedObjectStorage storage)
    {
        SetDirty(false);
        if (this is not ISnapshotCopyable<T> source)
            return await storage.SaveAsync(StorageKey, Version, (T)this);
        var snapshot = RentSnapshot();
        source.CopyTo(snapshot);
        try
        {
            return await storage.SaveAsync(StorageKey, Version, snapshot, isCopy: true);
        }
        finally
        {
            _snapshots!.AddLast(snapshot);
        }
    }

    void BeginAnew(EncryptedObjectStorage storage)
    {
        ResetToDefaults();   // some values may have been loaded before the others turned out to be damaged
        storage.KeepUnreadable(StorageKey, this);
    }

    T RentSnapshot()
    {
        _snapshots ??= new();
        if (_snapshots.Count == 0)
            for (var i = 0; i < SparesAtOnce; i++)
                _snapshots.AddFirst(new T());
        var snapshot = _snapshots.First!.Value;
        _snapshots.RemoveFirst();
        ((ISnapshotCopyable<T>)snapshot).Clear();
        return snapshot;
    }
}
