using System.Linq;
using System.Reactive.Disposables;
using System.Reactive.Threading.Tasks;
using System.Reflection;
using System.Threading;
using Engine;
using Engine.Streams;
using SVCore;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// Keeps the stored objects of the game: makes one of each type, loads them, and brings their changes to the disk. All changed objects are
/// taken in the same frame and written together, so that nothing is saved without its price.
/// </summary>
public sealed class StorageNode : TypedFacadeNode<IStorageService>, IStorageService
{
    const float QuietTime = 0.2f;      // seconds after the last change of an object
    const float LongestDelay = 0.6f;   // seconds after the first change; writing takes the rest of a second at most
    const float RetryDelay = 5;        // seconds
    const int Beat = 50;               // milliseconds between two looks at a disk that works
    const double PatienceWhenOff = 5;     // seconds for the disk when the storage is switched off
    const double PatienceBeforeEnd = 1;   // seconds for the disk while the window still stands there and does nothing

    readonly PersistentEncryptedObjectStorage _storage;
    readonly Dictionary<Type, StorageFrontend> _all = [];
    readonly Dictionary<Type, StorageFrontend> _loaded = [];
    readonly List<(StorageFrontend Frontend, float Remaining)> _pending = [];
    readonly NodeContainer _registry;
    readonly ReactiveValue<bool> _isInitialized = new(false);
    Task? _initialization;
    Task<bool> _answerBeforeEnd = Task.FromResult(false);
    float _sinceFirstChange;
    bool _resetsOnDeactivate, _mayEndUnsaved, _isAskingBeforeEnd;

    /// <param name="registry">This gets the stored objects, so that others can find them by their types.</param>
    /// <param name="assemblies">The assemblies with the types of the stored objects.</param>
    public StorageNode(NodeContainer registry, IReadOnlyList<Assembly> assemblies)
        : this(registry, assemblies.SelectMany(static assembly => assembly.GetTypes()), null) { }

    internal StorageNode(NodeContainer registry, IEnumerable<Type> types, string? folder)
    {
        _registry = registry;
        _storage = new(folder);
        var keys = new Dictionary<string, Type>();
        foreach (var type in types)
        {
            if (type.IsAbstract || !typeof(StorageFrontend).IsAssignableFrom(type))
                continue;
            var frontend = (StorageFrontend)Activator.CreateInstance(type, nonPublic: true)!;
            var key = frontend.StorageKey;
            if (!keys.TryAdd(key, type))
                throw new InvalidOperationException($"[Storage] Name collision! '{key}' is used in: {keys[key].Name} and {type.Name}");
            _all.Add(type, frontend);
        }
    }

    /// <summary>Where the objects are kept. It tells what the player has to know.</summary>
    internal PersistentEncryptedObjectStorage Place => _storage;

    /// <summary>Asks the player whether to try again, before the game ends without the changes since the given time.</summary>
    internal Func<DateTime, Task<bool>> SavesAgainBeforeEnd { private get; set; } = StorageNotices.AskToSaveAgainAsync;

    public long SerializedTotalPlayTime => _storage.SerializedTotalPlayTime;

    public IReadOnlyReactiveValue<bool> IsInitialized => _isInitialized;

    public string CatalogPath => _storage.CatalogPath;

    public IReadOnlyReactiveValue<string?> OtherSave => _storage.OtherSave;

    public T Get<T>() where T : StorageFrontend => (T)_all[typeof(T)];

    public async Task<T> GetAsync<T>() where T : StorageFrontend
    {
        if (!_isInitialized.Value)
            await _isInitialized.Where(static done => done).Take(1).ToTask();
        return (T)_loaded[typeof(T)];
    }

    public Task InitializeAsync(CancellationToken token = default)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);
        _initialization ??= LoadAllAsync();
        return _initialization.WaitAsync(token);
    }

    public void RequestResetOnDeactivate() => _resetsOnDeactivate = true;

    public Task<bool> SaveAll() => Save(_loaded.Values);

    public Task<bool> SaveDirty() => Save(_loaded.Values.Where(static frontend => frontend.IsDirty));

    public void ResetToDefaults()
    {
        foreach (var frontend in _all.Values)
            frontend.ResetToDefaults();
        SaveAll().Forget();
    }

    public DateTime SavedUntil => _storage.SavedUntil;

    public Task<DateTime> FindTimeAsync(string file) => PersistentEncryptedObjectStorage.FindTimeAsync(file);

    public Task<T?> ReadFromAsync<T>(string file) where T : TypedStorageFrontend<T>, new() =>
        PersistentEncryptedObjectStorage.ReadFromAsync<T>(file);

    public Task GiveUpOtherSaveAsync(string other) => _storage.GiveUpOtherSaveAsync(other);

    public async Task<StorageReplacement> ReplaceAsync(string file)
    {
        var replacing = _storage.ReplaceAsync(file, NewestVersion);
        await Wait.Work(replacing);   // meanwhile the player can do nothing
        return await replacing;
    }

    public override void Tick(float delta, float unscaledDelta)
    {
        if (_pending.Count == 0)
            return;
        _sinceFirstChange += unscaledDelta;
        var isDue = _sinceFirstChange >= LongestDelay;
        foreach (ref var change in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pending))
        {
            change.Remaining -= unscaledDelta;
            isDue |= change.Remaining <= 0;
        }
        if (isDue)
            Take(_loaded.Values.Where(static frontend => frontend.IsDirty));
    }

    /// <summary>Waits until everything is on the disk, because the program may end right after.</summary>
    public override void Dispose()
    {
        if (!LifetimeBag.IsDisposed)
            SaveAtEnd();
        base.Dispose();
        _storage.Clear();
    }

    protected override void OnConstruct()
    {
        foreach (var (type, frontend) in _all)
            _registry.Register(type, frontend);
        RegisterInParent(this);
        Register<EncryptedObjectStorage>(_storage);
        _storage.Noticed += StorageNotices.Show;
        _storage.FailingChanged += StorageNotices.ShowSign;
        _storage.DoesWithoutUnreadable = StorageNotices.AskToDoWithoutAsync;
        StorageNotices.TellOfMissingFolder();
        App.QuitProposed += AgreeToEnd;
        var time = TimeController.Instance;
        time.OnApplicationPauseEvent += SaveWhenPaused;
        time.OnApplicationQuitEvent += SaveAtEnd;
        LifetimeBag.Add(Disposable.Create(() =>
        {
            App.QuitProposed -= AgreeToEnd;
            time.OnApplicationPauseEvent -= SaveWhenPaused;
            time.OnApplicationQuitEvent -= SaveAtEnd;
            // A slow disk may still answer when the next game has begun, whose player must not hear of it.
            _storage.Noticed -= StorageNotices.Show;
            _storage.FailingChanged -= StorageNotices.ShowSign;
        }));
    }

    protected override void OnInjected()
    {
        foreach (var frontend in _all.Values)
            Container.Inject(frontend, this);
    }

    protected override async Task OnDeactivate()
    {
        if (!_resetsOnDeactivate && _isInitialized.Value)
        {
            await SaveDirty();
            SaveDirty().Wait(Wait.Patience(PatienceWhenOff));   // changes that came meanwhile, before there can be others
        }
        _isInitialized.Value = false;
        _initialization = null;
        foreach (var frontend in _all.Values)
            frontend.Dispose();
        _loaded.Clear();
        _pending.Clear();
        _storage.Clear();
        if (!_resetsOnDeactivate)
            return;
        _resetsOnDeactivate = false;
        ResetToDefaults();
        _storage.DeleteFiles();
    }

    async Task LoadAllAsync()
    {
        var loading = Task.WhenAll(_all.Values.Select(LoadAsync));
        StorageNotices.TellOfWaitAsync(_storage.Reading).Forget();
        await loading;
        _isInitialized.Value = true;
    }

    async Task LoadAsync(StorageFrontend frontend)
    {
        ActiveBag.Add(frontend.SubscribeDirty(FollowChange));
        await frontend.Initialize(_storage);
        _loaded[frontend.GetType()] = frontend;
    }

    int NewestVersion(string key) => _all.Values.FirstOrDefault(frontend => frontend.StorageKey == key)?.Version ?? int.MaxValue;

    void FollowChange(StorageFrontend frontend) => SaveIn(frontend, QuietTime);

    void SaveIn(StorageFrontend frontend, float seconds)
    {
        if (_pending.Count == 0)
            _sinceFirstChange = 0;
        var at = _pending.FindIndex(change => change.Frontend == frontend);
        if (at >= 0)
            _pending[at] = (frontend, seconds);
        else
            _pending.Add((frontend, seconds));
    }

    Task<bool> Save(IEnumerable<StorageFrontend> frontends)
    {
        if (!_isInitialized.Value)
            return Task.FromResult(false);
        Take(frontends);
        return _storage.FlushAsync();
    }

    /// <summary>Takes all these objects in this frame, so that the disk shows one moment of the game.</summary>
    void Take(IEnumerable<StorageFrontend> frontends)
    {
        _pending.Clear();
        using var together = _storage.SaveTogether();
        foreach (var frontend in frontends)
            TakeAsync(frontend).Forget();
    }

    async Task TakeAsync(StorageFrontend frontend)
    {
        var result = await frontend.SaveAsync(_storage);
        if (result.Status != StorageStatus.Failed || !_isInitialized.Value)
            return;
        frontend.SetDirty(true);
        SaveIn(frontend, RetryDelay);
        _sinceFirstChange = LongestDelay - RetryDelay;
    }

    void SaveWhenPaused(bool paused)
    {
        if (paused)
            SaveAll().Forget();
    }

    /// <summary>
    /// Saves before the game agrees to end, and asks the player when the disk refuses. While a slow disk works, the window is gone already.
    /// </summary>
    bool AgreeToEnd()
    {
        if (!_isInitialized.Value || _mayEndUnsaved)
            return true;
        _storage.KeepPlayTime();
        var saving = SaveDirty();
        if (!saving.Wait(Wait.Patience(PatienceBeforeEnd)) && !_storage.IsDiskRefusing)
            App.HideWindow();
        while (!saving.IsCompleted && !_storage.IsDiskRefusing && !App.IsEndDue)
            saving.Wait(Beat);
        var isSaved = saving.IsCompleted && saving.Result;
        if (isSaved || !_storage.IsDiskRefusing)
            return true;
        if (!_isAskingBeforeEnd)
            AskBeforeEndAsync().Forget();
        return false;
    }

    /// <summary>
    /// Asks the player what to do. The disk may come back and have everything before he answers: then the game ends as he wished.
    /// </summary>
    async Task AskBeforeEndAsync()
    {
        _isAskingBeforeEnd = true;
        App.ComeForward();   // the window may be minimised, or hidden because the disk was only slow
        if (_answerBeforeEnd.IsCompleted)   // else the question still stands there from a disk that came back only for a moment
            _answerBeforeEnd = SavesAgainBeforeEnd(_storage.SavedUntil);
        await Wait.Until(() => _answerBeforeEnd.IsCompleted || !_storage.IsDiskRefusing);
        if (_answerBeforeEnd.IsCompleted)
            _mayEndUnsaved = !await _answerBeforeEnd;
        _isAskingBeforeEnd = false;
        App.Quit();
    }

    /// <summary>
    /// Saves for the last time. The program and its other threads end right after, and until then the game cannot be started again: a disk
    /// that has had its time, or whose refusal the player has accepted, gets only a moment.
    /// </summary>
    void SaveAtEnd()
    {
        if (_isInitialized.Value)
            Take(_loaded.Values.Where(static frontend => frontend.IsDirty));
        _storage.KeepPlayTime();
        if (_storage.IsReplaced || _storage.Flush(_mayEndUnsaved ? App.PatienceAtEnd(PatienceBeforeEnd) : App.PatienceAtEnd()))
            return;
        _mayEndUnsaved = true;
        Prod.LogError("[Storage] The last changes did not reach the disk");
    }
}
