using Engine;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// An object of the game that is kept across starts. It is there from the beginning; once it was loaded it holds what was
/// stored. Only members marked with <see cref="JsonPropertyAttribute"/> are kept.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class StorageFrontend : IDisposable
{
    readonly ReactiveValue<bool> _isInitialized = new(false);
    TaskCompletionSource _initialization = new();
    Action<StorageFrontend> _dirty = static _ => { };

    /// <summary>Its name in the file; no two may share one.</summary>
    public abstract string StorageKey { get; }

    /// <summary>Loading has ended.</summary>
    public IReadOnlyReactiveValue<bool> IsInitialized => _isInitialized;

    /// <summary>There are changes that the storage has not taken yet.</summary>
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
        return System.Reactive.Disposables.Disposable.Create(() => _dirty = (_dirty - changed)!);   // the first one stays
    }

    /// <summary>Back to the state before loading; the object can be loaded again.</summary>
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

    /// <summary>Ends with <see cref="CompleteInitialization"/>, whatever happens.</summary>
    protected abstract Task LoadAsync(EncryptedObjectStorage storage);

    /// <summary>Takes the present state for the disk.</summary>
    protected internal abstract Task<StorageSaveResult> SaveAsync(EncryptedObjectStorage storage);

    /// <summary>The newest format of the record that this program understands.</summary>
    public abstract int Version { get; }

    /// <summary>Before the defaults are set and the stored values come.</summary>
    protected virtual void OnBeforeInitialize() { }

    protected virtual void OnAfterLoad() { }

    protected virtual void OnInitialized() { }
}
