using Engine;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// An object of the game that is kept across starts. It exists from the beginning, and has its stored values once it was loaded. Only
/// members marked with <see cref="JsonPropertyAttribute"/> are stored.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class StorageFrontend : IDisposable
{
    readonly ReactiveValue<bool> _isInitialized = new(false);
    TaskCompletionSource _initialization = new();
    Action<StorageFrontend> _dirty = static _ => { };

    /// <summary>The name of the object in the file. No two objects may share one.</summary>
    public abstract string StorageKey { get; }

    /// <summary>Loading has ended.</summary>
    public IReadOnlyReactiveValue<bool> IsInitialized => _isInitialized;

    /// <summary>True while there are changes that the storage has not taken yet.</summary>
    public bool IsDirty { get; private set; }

    /// <summary>Puts every stored value at its default.</summary>
    public abstract void ResetToDefaults();

    public Task Initialize(EncryptedObjectStorage storage)
    {
        if (IsInitializationComplete)
        {
            Prod.LogError($"[Storage] '{StorageKey}' is already initialized");
            return Task.CompletedTask;
        }
        var initialization = _initialization.Task;
        OnBeforeInitialize();
        ResetToDefaults();
        LoadAsync(storage).Forget();
        return initialization;
    }

    public void SetDirty(bool dirty)
    {
        IsDirty = dirty;
        if (dirty)
            _dirty(this);
    }

    /// <summary>Calls back after every change, until the result is disposed.</summary>
    public IDisposable SubscribeDirty(Action<StorageFrontend> changed)
    {
        _dirty += changed;
        return System.Reactive.Disposables.Disposable.Create(() => _dirty = (_dirty - changed)!);   // never null: the empty first one stays
    }

    /// <summary>Takes the object back to the state before loading, so that it can be loaded again.</summary>
    public virtual void Dispose()
    {
        _isInitialized.Value = false;
        var ended = _initialization;
        _initialization = new();
        ended.TrySetCanceled();
        IsDirty = false;
        GC.SuppressFinalize(this);
    }

    protected bool IsInitializationComplete => _initialization.Task.IsCompletedSuccessfully;

    protected void CompleteInitialization()
    {
        try
        {
            OnAfterLoad();
        }
        catch (Exception error)
        {
            Prod.LogException(error);   // the whole game waits for the end of loading
        }
        OnInitialized();
        _initialization.TrySetResult();
        _isInitialized.Value = true;
    }

    /// <summary>Fills the object with its stored values, and then calls <see cref="CompleteInitialization"/> whatever happens.</summary>
    protected abstract Task LoadAsync(EncryptedObjectStorage storage);

    /// <summary>Hands the present state of the object to the storage.</summary>
    protected internal abstract Task<StorageSaveResult> SaveAsync(EncryptedObjectStorage storage);

    /// <summary>The newest format of the record that this program understands.</summary>
    public abstract int Version { get; }

    /// <summary>Called before the defaults are set and the stored values are loaded.</summary>
    protected virtual void OnBeforeInitialize() { }

    protected virtual void OnAfterLoad() { }

    protected virtual void OnInitialized() { }
}
