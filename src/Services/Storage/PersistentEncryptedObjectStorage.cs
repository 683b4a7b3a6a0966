using System.Diagnostics.CodeAnalysis;
using System.IO;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// Keeps all records in one file of the player's folder. Records are taken on the caller's thread, so that they show one
/// moment of the game; packing, encryption and writing happen on others. Call it from the main thread.
/// </summary>
public sealed class PersistentEncryptedObjectStorage : EncryptedObjectStorage
{
    /// <summary>The same in every installation: the server hands the file from one to the other.</summary>
    const string DefaultPersistentEncryptionKey = "warm-bread-at-seven";

    const int WriterDelay = 200;       // milliseconds
    const int LongestRetry = 30_000;   // milliseconds
    const int PlayTimeStep = 5;        // seconds

    readonly string _folder;
    readonly Lock _catalogLock = new();
    readonly JsonNotepad _notepad = new();
    readonly Dictionary<string, string> _unreadable = [];   // what the records looked like that began anew
    CancellationTokenSource _cancellationTokenSource = new();
    Task<ObjectStorageCatalog>? _catalogReadTask;
    CatalogFile? _file;
    bool _daemonRunning, _isWriteRefused, _isFailing;
    long _taken;
    List<Task>? _together;

    public PersistentEncryptedObjectStorage(string? folder = null) => _folder = folder ?? DataFolders.Player;

    /// <summary>On the main thread.</summary>
    public event Action<StorageNotice>? Noticed;

    /// <summary>What is played now does not reach the disk (true), or does so again. On the main thread.</summary>
    public event Action<bool>? FailingChanged;

    /// <summary>
    /// Decides on the main thread about a save that is there, but cannot be read: true to begin without it, false to try again. Nothing is loaded
    /// before that, and nothing written.
    /// </summary>
    public Func<Task<bool>> DoesWithoutUnreadable { get; set; } = static () => Task.FromResult(false);

    /// <summary>The disk refuses what it could take as soon as the player has seen to it.</summary>
    public bool IsDiskRefusing { get; private set; }

    /// <summary>Up to then everything is on the disk, by the clock of the device.</summary>
    public DateTime SavedUntil { get; private set; } = Calendar.Now;

    public string CatalogPath => GetStoragePath(StorageName, "");

    /// <summary>Reads the file unless that has been done.</summary>
    public async Task<ObjectStorageCatalog> ReadCatalogAsync(CancellationToken token)
    {
        if (Catalog is { } catalog)
            return catalog;
        if (_catalogReadTask == null)
        {
            var file = _file = new(CatalogPath);
            _catalogReadTask = Task.Run(() => ReadFileAsync(file), CancellationToken.None);
        }
        catalog = await _catalogReadTask.WaitAsync(token);
        token.ThrowIfCancellationRequested();
        return Catalog ??= catalog;
    }

    public override async Task<StorageLoadResult<T>> LoadAsync<T>(string name, int version, T instance, string? password = null)
    {
        var token = _cancellationTokenSource.Token;
        var catalog = await ReadCatalogAsync(token);
        StorageContainer? container;
        lock (_catalogLock)
            container = catalog.Storages.GetValueOrDefault(name);
        if (container == null)
            return new(StorageStatus.New, instance);
        if (container.Version > version)
        {
            if (!_isWriteRefused)
                Tell(StorageNotice.FromNewerVersion);
            _isWriteRefused = true;
            SetFailing(true);
            return new(StorageStatus.Failed, instance);
        }
        var key = container.Encryption switch
        {
            EncryptionMode.Default => DefaultPersistentEncryptionKey,
            EncryptionMode.External when string.IsNullOrEmpty(password) =>
                throw new InvalidOperationException($"[Storage] '{name}' is encrypted with external key, but key is not provided"),
            EncryptionMode.External => password,
            var mode => throw new ArgumentOutOfRangeException(nameof(name), $"[Storage] Unknown storage '{name}' encryption mode {mode}"),
        };
        var (isOpen, count, plain) = await Task.Run(() => (Decrypt<T>(container.Data, key, out var length, out var data), length, data), token);
        token.ThrowIfCancellationRequested();   // it was closed since
        var isRead = isOpen && Populate(container.Format, plain, count, instance);
        return new(isRead ? StorageStatus.Success : StorageStatus.Failed, instance);
    }

    public override void KeepUnreadable(string name, object record)
    {
        if (_isWriteRefused)
            return;
        _unreadable[name] = Write(record);
        Tell(StorageNotice.RecordLost);
    }

    public override async Task<StorageSaveResult> SaveAsync<T>(string name, int version, T instance, string? password = null, bool isCopy = false)
    {
        var (mode, key) = string.IsNullOrEmpty(password) ? (EncryptionMode.Default, DefaultPersistentEncryptionKey) : (EncryptionMode.External, password);
        var isUnreadable = _unreadable.TryGetValue(name, out var untouched);
        if (isUnreadable)
        {
            if (Write(instance) == untouched)
                return new(StorageStatus.Success);
            _unreadable.Remove(name);
        }
        LentJson? json = null;
        if (!isCopy && !TryWriteDown(instance, out json))
            return new(StorageStatus.Failed);

        var taken = ++_taken;
        var token = _cancellationTokenSource.Token;
        var catalog = Catalog ?? await ReadCatalogAsync(token);
        StartBackgroundTasks(catalog);
        Interlocked.Increment(ref catalog.RunningTasks);
        var job = new Task<StorageSaveResult>(() =>
        {
            try
            {
                if (!(json != null ? Encrypt<T>(Packing.Gzip(json.Text), key, out var data) : SerializeEncrypted<T>(StorageFormat.GzippedJson, instance, key, out data)))
                    return new(StorageStatus.Failed);
                Put(catalog, name, new(version, StorageFormat.GzippedJson, mode, data) { Taken = taken }, keepsFormer: isUnreadable);
                return new(StorageStatus.Success);
            }
            finally
            {
                json?.Dispose();
                Interlocked.Decrement(ref catalog.RunningTasks);
            }
        });
        if (_together != null)
            _together.Add(job);
        else
            job.Start(TaskScheduler.Default);
        return await job;
    }

    /// <summary>What is saved until the result is disposed reaches the disk together.</summary>
    public IDisposable SaveTogether()
    {
        var jobs = _together = [];
        return Disposable.Create(() =>
        {
            _together = null;
            // One job for all: to wake a thread for each record costs the frame more than writing the record down.
            if (jobs.Count > 0)
                Task.Run(() => jobs.ForEach(static job => job.RunSynchronously(TaskScheduler.Default)));
        });
    }

    /// <summary>Has the play time written with the next flush, although no record has changed. It does not wait for one that is being written now.</summary>
    public void KeepPlayTime()
    {
        if (Catalog is { } catalog && catalog.TotalPlayTime != catalog.LastSerializedTotalPlayTime)
            catalog.IsDirty = true;
    }

    /// <summary>Does not wait for the background writer. True when the disk has everything that was saved before.</summary>
    public Task<bool> FlushAsync() => Catalog is not { } catalog ? Task.FromResult(true) : Task.Run(async () =>
    {
        bool? isWritten;
        while ((isWritten = WriteCatalog(catalog)) == null)
            await Task.Delay(1);
        return isWritten.Value;
    });

    /// <summary>As <see cref="FlushAsync"/>, for the end of the program: nothing else goes on meanwhile.</summary>
    public bool Flush(TimeSpan patience)
    {
        var flushing = FlushAsync();
        return flushing.Wait(patience) && flushing.Result;
    }

    public override void WriteCatalog()
    {
        if (Catalog is { } catalog)
            WriteCatalog(catalog);
    }

    /// <summary>
    /// Puts another save, such as one from the server, in the place of this one, which stays as the copy to go back to. From then
    /// on nothing is written until <see cref="Clear"/>; after that the new one is read.
    /// </summary>
    /// <param name="newestVersion">The newest format of a record that this program understands.</param>
    public async Task<StorageReplacement> ReplaceAsync(string file, Func<string, int> newestVersion)
    {
        await ReadCatalogAsync(_cancellationTokenSource.Token);
        await FlushAsync();
        return await Task.Run(() =>
        {
            try
            {
                var data = File.ReadAllBytes(file);
                if (Parse(data) is not { } other)
                    return StorageReplacement.Damaged;
                foreach (var (name, container) in other.Storages)
                {
                    if (container.Version > newestVersion(name))
                        return StorageReplacement.FromNewerVersion;
                    if (container.Encryption == EncryptionMode.Default && !Decrypt<StorageContainer>(container.Data, DefaultPersistentEncryptionKey, out _, out _))
                        return StorageReplacement.Damaged;
                }
                lock (_catalogLock)
                {
                    if (_isWriteRefused || _file?.Write(data) != true)
                        return StorageReplacement.NotWritten;
                    _isWriteRefused = true;
                }
                return StorageReplacement.Done;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                LogStorageError($"[Storage] Unable to replace {CatalogPath} by {file}", error);
                NoteRefusal();
                return StorageReplacement.NotWritten;
            }
        });
    }

    public override void DeleteFiles()
    {
        lock (_catalogLock)
            new CatalogFile(CatalogPath).Delete();
    }

    /// <summary>Ends the background work. What was not flushed is lost.</summary>
    public override void Clear()
    {
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource = new();
        lock (_catalogLock)
        {
            base.Clear();
            // A file that is still being read would be claimed after it was given up.
            if (_file is { } file)
                _catalogReadTask!.ContinueWith(_ => file.Dispose(), TaskContinuationOptions.ExecuteSynchronously);
            (_file, _catalogReadTask) = (null, null);
        }
        _unreadable.Clear();
        _daemonRunning = false;
        _isWriteRefused = false;
        IsDiskRefusing = false;
        SetFailing(false);
    }

    async Task<ObjectStorageCatalog> ReadFileAsync(CatalogFile file)
    {
        var catalog = file.Read(Parse, out var notice);
        while (notice == StorageNotice.CannotRead)
        {
            if (await AskOnMainThread(DoesWithoutUnreadable))
                file.DoWithoutUnreadable();
            catalog = file.Read(Parse, out notice);
        }
        if (notice == StorageNotice.OpenElsewhere)
            SetFailing(true);
        SavedUntil = Calendar.Now;
        if (notice is { } told)
            Tell(told);
        var isFirst = catalog == null && notice != StorageNotice.StartedAnew;
        catalog ??= ObjectStorageCatalog.Create();
        if (!isFirst)
            catalog.LaunchesCount++;
        catalog.LastSerializedTotalPlayTime = catalog.TotalPlayTime;
        return catalog;
    }

    static ObjectStorageCatalog? Parse(byte[] data)
    {
        if (!Deserialize<ObjectStorageCatalog>(LooksLikeBson(data) ? StorageFormat.Bson : StorageFormat.GzippedJson, data, data.Length, out var catalog))
            return null;
        catalog.EnsureStorages();
        return catalog;
    }

    /// <summary>A document that begins with its own length. Little may follow it.</summary>
    static bool LooksLikeBson(byte[] data)
    {
        const int shortest = 32, mostRest = 64;
        if (data.Length < 2 * sizeof(int) || data[^1] != 0)
            return false;
        var length = BitConverter.ToInt32(data);
        return length >= shortest && (uint)(data.Length - length) <= mostRest;
    }

    string GetStoragePath(string name, string suffix) => Path.Combine(_folder, suffix == "" ? name : $"{name}_{suffix}");

    bool TryWriteDown<T>(T record, [NotNullWhen(true)] out LentJson? json) where T : class
    {
        try
        {
            json = _notepad.Write(record);
            return true;
        }
        catch (Exception error)
        {
            LogStorageError($"Unable to serialize storage {typeof(T).FullName}", error);
            json = null;
            return false;
        }
    }

    void Put(ObjectStorageCatalog catalog, string name, StorageContainer container, bool keepsFormer)
    {
        lock (_catalogLock)
        {
            if (catalog.Storages.TryGetValue(name, out var former))
            {
                if (former.Taken > container.Taken)
                    return;
                if (keepsFormer)
                    catalog.Storages[$"{name}_unreadable"] = former;
            }
            catalog.Storages[name] = container;
            catalog.IsDirty = true;
        }
    }

    void StartBackgroundTasks(ObjectStorageCatalog catalog)
    {
        if (_daemonRunning)
            return;
        _daemonRunning = true;
        var token = _cancellationTokenSource.Token;
        Task.Run(() => CatalogWriterLoopAsync(catalog, token), token).Forget();
        Task.Run(() => PlayTimeReporterLoopAsync(catalog, token), token).Forget();
    }

    async Task CatalogWriterLoopAsync(ObjectStorageCatalog catalog, CancellationToken token)
    {
        for (var delay = WriterDelay; ;)
        {
            await Task.Delay(delay, token);
            delay = WriteCatalog(catalog) != false ? WriterDelay : Math.Min(2 * delay, LongestRetry);
        }
    }

    async Task PlayTimeReporterLoopAsync(ObjectStorageCatalog catalog, CancellationToken token)
    {
        while (true)
        {
            await Task.Delay(TimeSpan.FromSeconds(PlayTimeStep), token);
            lock (_catalogLock)
                catalog.TotalPlayTime += PlayTimeStep;
        }
    }

    /// <summary>
    /// False when something is left that could not be written; nothing while records are on their way, because half of those that
    /// were saved together would show a moment that never was.
    /// </summary>
    bool? WriteCatalog(ObjectStorageCatalog catalog)
    {
        lock (_catalogLock)
        {
            if (Interlocked.Read(ref catalog.RunningTasks) > 0)
                return null;
            if (!catalog.IsDirty)
                return true;
            if (_isWriteRefused || catalog != Catalog || _file == null)
                return false;
            if (!Serialize<ObjectStorageCatalog>(StorageFormat.GzippedJson, catalog, out var data))
                return false;
            try
            {
                if (!_file.Write(data))
                    return false;   // which was told when the file was read
                (catalog.IsDirty, catalog.LastSerializedTotalPlayTime) = (false, catalog.TotalPlayTime);
                SavedUntil = Calendar.Now;
                IsDiskRefusing = false;
                SetFailing(false);
                return true;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Prod.LogException(new IOException($"[Storage] Unable to write storage to file. Paths: {GetStoragePath(StorageName, "temp")} -> {CatalogPath}", error));
                NoteRefusal();
                return false;
            }
        }
    }

    void NoteRefusal()
    {
        if (!IsDiskRefusing)
            Tell(StorageNotice.CannotWrite);
        IsDiskRefusing = true;
        SetFailing(true);
    }

    void Tell(StorageNotice notice) => MainThread.Run(() => Noticed?.Invoke(notice));

    void SetFailing(bool isFailing)
    {
        if (isFailing != _isFailing)
            MainThread.Run(() => FailingChanged?.Invoke(isFailing));
        _isFailing = isFailing;
    }

    static Task<bool> AskOnMainThread(Func<Task<bool>> ask)
    {
        var answer = new TaskCompletionSource<Task<bool>>();
        MainThread.Run(() => answer.SetResult(ask()));
        return answer.Task.Unwrap();
    }
}
