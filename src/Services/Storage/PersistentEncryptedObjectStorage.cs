using System.Diagnostics.CodeAnalysis;
using System.IO;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// Keeps all records in one file of the player's folder. Records are taken on the caller's thread, so that they show one moment of the
/// game; packing, encryption and writing happen on others. Call it from the main thread.
/// </summary>
public sealed class PersistentEncryptedObjectStorage : EncryptedObjectStorage
{
    /// <summary>The password of the file. All installations share it, because the server hands the file from one to the other.</summary>
    internal const string DefaultPersistentEncryptionKey = "warm-bread-at-seven";

    /// <summary>The end of the names under which records lie that could not be read and began anew.</summary>
    const string UnreadableEnding = "_unreadable";

    const int WriterDelay = 200;       // milliseconds
    const int LongestRetry = 10_000;   // milliseconds
    const int PlayTimeStep = 5;        // seconds

    readonly string _folder;
    readonly Lock _catalogLock = new();   // held for a moment only, never while the disk works
    readonly Lock _fileLock = new();      // held as long as the disk takes for a new file
    readonly JsonNotepad _notepad = new();
    readonly Dictionary<string, string> _unreadable = [];   // the first state of records that could not be read and began anew
    readonly ReactiveValue<string?> _otherSave = new();
    CancellationTokenSource _cancellationTokenSource = new();
    Task<ObjectStorageCatalog>? _catalogReadTask;
    CatalogFile? _file;
    bool _daemonRunning, _isWriteRefused;
    StorageNotice? _refusal;   // why changes do not reach the disk; null when they do
    long _taken;               // how many copies were taken of records
    List<Task>? _together;     // jobs that wait for the end of SaveTogether
    Task<bool>? _nextFlush;    // has not taken the records yet, so that it writes those of everybody who saves now

    public PersistentEncryptedObjectStorage(string? folder = null) => _folder = folder ?? DataFolders.Player;

    /// <summary>Tells on the main thread what the player has to know.</summary>
    public event Action<StorageNotice>? Noticed;

    /// <summary>Tells on the main thread that changes do not reach the disk any more (true), or do so again (false).</summary>
    public event Action<bool>? FailingChanged;

    /// <summary>
    /// Decides on the main thread about a save that is there, but cannot be read: true to begin without it, false to try again. Nothing is
    /// loaded or written before that.
    /// </summary>
    public Func<Task<bool>> DoesWithoutUnreadable { get; set; } = static () => Task.FromResult(false);

    /// <summary>True while the disk refuses the changes, for a reason that the player can remove.</summary>
    public bool IsDiskRefusing => _refusal is StorageNotice.CannotWrite or StorageNotice.FolderGone;

    /// <inheritdoc cref="IStorageService.OtherSave"/>
    public IReadOnlyReactiveValue<string?> OtherSave => _otherSave;

    /// <summary>True while another save lies in the place of this one, which is given up.</summary>
    public bool IsReplaced { get; private set; }

    /// <summary>Ends when the disk has given the saves, so that only work is left.</summary>
    public Task Reading => _catalogReadTask ?? Task.CompletedTask;

    /// <inheritdoc cref="IStorageService.SavedUntil"/>
    public DateTime SavedUntil { get; private set; } = Calendar.Now;

    /// <summary>How long the disk may take for a save before it counts as refusing. One that has slept needs some seconds.</summary>
    public static TimeSpan LongestWrite { get; set; } = TimeSpan.FromSeconds(5);

    public string CatalogPath => GetStoragePath(StorageName, "");

    /// <summary>Reads the file, or gives what was read before.</summary>
    public async Task<ObjectStorageCatalog> ReadCatalogAsync(CancellationToken token)
    {
        if (Catalog is { } catalog)
            return catalog;
        if (_catalogReadTask == null)
        {
            var file = new CatalogFile(CatalogPath);
            _file = file;
            // A thread of its own: the start keeps all others busy, and would pass for a disk that does not answer.
            _catalogReadTask = Task.Factory.StartNew(
                () => ReadFileAsync(file), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default).Unwrap();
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
            _isWriteRefused = true;
            SetRefusal(StorageNotice.FromNewerVersion);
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
        var count = 0;
        byte[] plain = [];
        var isRead = await Task.Run(() => Decrypt<T>(container.Data, key, out count, out plain), token);
        token.ThrowIfCancellationRequested();   // the storage was closed meanwhile
        isRead = isRead && Populate(container.Format, plain, count, instance);
        return new(isRead ? StorageStatus.Success : StorageStatus.Failed, instance);
    }

    public override void KeepUnreadable(string name, object record)
    {
        if (_isWriteRefused)
            return;
        _unreadable[name] = Write(record);
        Tell(StorageNotice.RecordLost);
    }

    public override async Task<StorageSaveResult> SaveAsync<T>(
        string name, int version, T instance, string? password = null, bool isCopy = false)
    {
        var mode = string.IsNullOrEmpty(password) ? EncryptionMode.Default : EncryptionMode.External;
        var key = string.IsNullOrEmpty(password) ? DefaultPersistentEncryptionKey : password;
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
                var isPacked = json != null
                    ? Encrypt<T>(Packing.Gzip(json.Text), key, out var data)
                    : SerializeEncrypted<T>(StorageFormat.GzippedJson, instance, key, out data);
                if (!isPacked)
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

    /// <summary>Lets all records reach the disk together that are saved until the result is disposed.</summary>
    public IDisposable SaveTogether()
    {
        var jobs = new List<Task>();
        _together = jobs;
        return Disposable.Create(() =>
        {
            _together = null;
            // All jobs share a thread, because waking one for each record costs the frame more than writing the record down.
            if (jobs.Count > 0)
                Task.Run(() => jobs.ForEach(static job => job.RunSynchronously(TaskScheduler.Default)));
        });
    }

    /// <summary>
    /// Lets the next flush write the play time, although no record has changed. This does not wait for a catalog that is being written now.
    /// </summary>
    public void KeepPlayTime()
    {
        if (Catalog is { } catalog && catalog.TotalPlayTime != catalog.LastSerializedTotalPlayTime)
            catalog.IsDirty = true;
    }

    /// <summary>Writes everything now that was saved before. True when it is on the disk.</summary>
    public Task<bool> FlushAsync()
    {
        if (Catalog is not { } catalog)
            return Task.FromResult(true);
        lock (_catalogLock)
            return _nextFlush ??= Task.Run(() => FlushAsync(catalog));
    }

    async Task<bool> FlushAsync(ObjectStorageCatalog catalog)
    {
        while (true)
        {
            if (_file is { IsTouched: true })
                catalog.IsDirty = true;
            if (WriteCatalog(catalog) is { } isWritten)
                return isWritten;
            await Task.Delay(1);
        }
    }

    /// <summary>
    /// Writes everything like <see cref="FlushAsync"/>, but lets the caller wait. It is meant for the end of the program.
    /// </summary>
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
    /// Puts another save, such as one from the server, in the place of this one, which stays as the copy to go back to. From then on
    /// nothing is written until <see cref="Clear"/>, after which the other save is read. A disk that takes too long keeps this save.
    /// </summary>
    /// <param name="newestVersion">The newest format of a record that this program understands.</param>
    public async Task<StorageReplacement> ReplaceAsync(string file, Func<string, int> newestVersion)
    {
        var catalog = await ReadCatalogAsync(_cancellationTokenSource.Token);
        var isGivenUp = false;
        var replacing = Task.Run(() => PutInPlaceAsync(catalog, file, newestVersion, () => isGivenUp));
        if (await Task.WhenAny(replacing, Task.Delay(LongestWrite)) == replacing)
            return await replacing;
        lock (_catalogLock)
            isGivenUp = !IsReplaced;
        return isGivenUp ? StorageReplacement.NotWritten : StorageReplacement.Done;
    }

    /// <inheritdoc cref="IStorageService.GiveUpOtherSaveAsync"/>
    public Task GiveUpOtherSaveAsync(string other) => Task.Run(() =>
    {
        lock (_fileLock)
        {
            if (_file is not { } file)
                return;
            try
            {
                file.GiveUp(other);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[Storage] The player will be asked once more which save stays: {error.Message}");
            }
            TellOfOther(file);
        }
    });

    /// <summary>Reads a record of another save, such as one from the server. A save without it gives the record's defaults.</summary>
    /// <returns>Null when this program cannot read it.</returns>
    public static Task<T?> ReadFromAsync<T>(string file) where T : TypedStorageFrontend<T>, new() => Task.Run(() =>
    {
        var record = new T();
        record.ResetToDefaults();
        if (ReadOther(file) is not { } other)
            return null;
        if (!other.Storages.TryGetValue(record.StorageKey, out var container))
            return record;
        var isRead = container.Version <= record.Version
            && Decrypt<T>(container.Data, DefaultPersistentEncryptionKey, out var count, out var plain)
            && Populate(container.Format, plain, count, record);
        return isRead ? record : null;
    });

    /// <summary>Finds when another save was written, in universal time.</summary>
    public static Task<DateTime> FindTimeAsync(string file) =>
        Task.Run(() => ReadOther(file)?.SavedAt ?? File.GetLastWriteTimeUtc(file));

    /// <returns>Null when this program cannot read it.</returns>
    static ObjectStorageCatalog? ReadOther(string file) => SafeFile.TryRead(file) is { } data ? Parse(data) : null;

    /// <param name="isGivenUp">True when nobody waits for the disk any more. The present save then stays.</param>
    async Task<StorageReplacement> PutInPlaceAsync(
        ObjectStorageCatalog catalog, string file, Func<string, int> newestVersion, Func<bool> isGivenUp)
    {
        try
        {
            if (SafeFile.Read(file, TimeSpan.Zero) is not { } data || Parse(data) is not { } other)
                return StorageReplacement.Damaged;
            foreach (var (name, container) in other.Storages)
            {
                if (container.Version > newestVersion(name))
                    return StorageReplacement.FromNewerVersion;
                if (!name.EndsWith(UnreadableEnding, StringComparison.Ordinal) && !CanOpen(container))
                    return StorageReplacement.Damaged;
            }
            if (!await FlushAsync())
                return StorageReplacement.NotWritten;
            lock (_fileLock)
            {
                if (isGivenUp() || _isWriteRefused || _file is not { } present)
                    return StorageReplacement.NotWritten;
                var isWritten = TryWrite(() => present.Replace(data));
                lock (_catalogLock)
                {
                    IsReplaced = isWritten && !isGivenUp();
                    catalog.IsDirty |= !IsReplaced;   // the next write puts this save back
                    return IsReplaced ? StorageReplacement.Done : StorageReplacement.NotWritten;
                }
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogStorageError($"[Storage] Unable to replace {CatalogPath} by {file}", error);
            return StorageReplacement.NotWritten;
        }
    }

    /// <summary>False when a record is damaged. Records with a password of their own are not tried.</summary>
    static bool CanOpen(StorageContainer container) =>
        container.Encryption != EncryptionMode.Default
        || (Decrypt<StorageContainer>(container.Data, DefaultPersistentEncryptionKey, out var count, out var plain)
            && Deserialize<Dictionary<string, object>>(container.Format, plain, count, out _));

    public override void DeleteFiles()
    {
        lock (_fileLock)
            new CatalogFile(CatalogPath).Delete();
    }

    /// <summary>Ends the background work. Changes that were not flushed are lost.</summary>
    public override void Clear()
    {
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource = new();
        lock (_catalogLock)
        {
            base.Clear();
            // A file that is still being read would be claimed after it was given up.
            if (_file is { } file)
                _catalogReadTask!.ContinueWith(_ => LetGoOf(file), TaskContinuationOptions.ExecuteSynchronously);
            _file = null;
            _catalogReadTask = null;
            _nextFlush = null;
        }
        _unreadable.Clear();
        _daemonRunning = false;
        _isWriteRefused = false;
        IsReplaced = false;
        _otherSave.Value = null;
        SetRefusal(null);
    }

    /// <summary>Lets others save in the file, but not before a write that the disk holds up has come to its end.</summary>
    void LetGoOf(CatalogFile file)
    {
        if (!_fileLock.TryEnter())
        {
            Task.Run(() =>
            {
                lock (_fileLock)
                    file.Dispose();
            });
            return;
        }
        file.Dispose();
        _fileLock.Exit();
    }

    async Task<ObjectStorageCatalog> ReadFileAsync(CatalogFile file)
    {
        var catalog = file.Read(Parse, doesWithoutUnreadable: false, out var notice);
        while (notice == StorageNotice.CannotRead)
            catalog = file.Read(Parse, await AskOnMainThread(DoesWithoutUnreadable), out notice);
        TellOfOther(file);
        SavedUntil = Calendar.Now;
        if (notice == StorageNotice.OpenElsewhere)
            SetRefusal(notice);
        else if (notice is { } told)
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
        var format = LooksLikeBson(data) ? StorageFormat.Bson : StorageFormat.GzippedJson;
        if (!Deserialize<ObjectStorageCatalog>(format, data, data.Length, out var catalog))
            return null;
        catalog.EnsureStorages();
        catalog.SavedAt = format == StorageFormat.GzippedJson ? Packing.FindTime(data) : null;
        return catalog;
    }

    /// <summary>True for BSON, which begins with its length. A few bytes may follow it.</summary>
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
                    catalog.Storages[name + UnreadableEnding] = former;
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
        var delay = WriterDelay;
        while (true)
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
            LookAfterFile(catalog);
        }
    }

    /// <summary>Notices what others have done to the file, for a player who changes nothing for a while.</summary>
    void LookAfterFile(ObjectStorageCatalog catalog)
    {
        if (_file is not { IsTouched: true } file || !MayWrite(catalog))
            return;
        if (!File.Exists(CatalogPath))
        {
            catalog.IsDirty = true;
            return;
        }
        lock (_fileLock)
            file.FindOther();
        TellOfOther(file);
    }

    bool MayWrite(ObjectStorageCatalog catalog) => !_isWriteRefused && !IsReplaced && catalog == Catalog;

    /// <summary>
    /// Writes the catalog if it has changed. False when the disk does not have everything. Null while records are being packed: half of
    /// those that were saved together would show a moment that never was.
    /// </summary>
    bool? WriteCatalog(ObjectStorageCatalog catalog)
    {
        lock (_fileLock)
        {
            CatalogFile file;
            byte[] data;
            int playTime;
            lock (_catalogLock)
            {
                if (Interlocked.Read(ref catalog.RunningTasks) > 0)
                    return null;
                _nextFlush = null;
                if (!catalog.IsDirty)
                    return true;
                if (!MayWrite(catalog) || _file == null)
                    return false;
                if (!Serialize<ObjectStorageCatalog>(StorageFormat.GzippedJson, catalog, out data))
                    return false;
                Packing.SetTime(data, Calendar.UtcNow);
                file = _file;
                playTime = catalog.TotalPlayTime;
                catalog.IsDirty = false;
            }
            var isWritten = TryWrite(() => file.Write(data));
            TellOfOther(file);
            if (isWritten)
                catalog.LastSerializedTotalPlayTime = playTime;
            else
                catalog.IsDirty = true;
            return isWritten;
        }
    }

    /// <summary>Writes the file, and tells the player when the disk refuses it or takes too long.</summary>
    bool TryWrite(Func<bool> write)
    {
        var started = Calendar.Now;
        try
        {
            var writing = Task.Factory.StartNew(() => WriteMakingRoom(write), TaskCreationOptions.LongRunning);
            if (Task.WaitAny([writing], LongestWrite) < 0)
                NoteRefusal(null);
            if (!writing.GetAwaiter().GetResult())
                return false;   // another running game saves here, which was told when the file was read
            SavedUntil = started;
            SetRefusal(null);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            var paths = $"{GetStoragePath(StorageName, "temp")} -> {CatalogPath}";
            Prod.LogException(new IOException($"[Storage] Unable to write storage to file. Paths: {paths}", error));
            NoteRefusal(error);
            return false;
        }
    }

    /// <summary>The last room on a disk belongs to the save, and not to what the game can make anew.</summary>
    static bool WriteMakingRoom(Func<bool> write)
    {
        try
        {
            return write();
        }
        catch (IOException error) when (SpareFiles.TryMakeRoom(error))
        {
            return write();
        }
    }

    /// <param name="error">What the disk has said; null when it says nothing.</param>
    void NoteRefusal(Exception? error)
    {
        // A disk that is pulled out may first refuse everything, and go a moment later.
        var isGone = error is DirectoryNotFoundException || _refusal == StorageNotice.FolderGone;
        SetRefusal(isGone ? StorageNotice.FolderGone : StorageNotice.CannotWrite);
    }

    void SetRefusal(StorageNotice? refusal)
    {
        var former = _refusal;
        _refusal = refusal;
        if (refusal is { } told && refusal != former)
            Tell(told);
        if (refusal.HasValue != former.HasValue)
            MainThread.Run(() => FailingChanged?.Invoke(refusal.HasValue));
    }

    void TellOfOther(CatalogFile file)
    {
        if (file.Other != _otherSave.Value)
            MainThread.Run(() => _otherSave.Value = file == _file ? file.Other : null);
    }

    void Tell(StorageNotice notice) => MainThread.Run(() => Noticed?.Invoke(notice));

    static Task<bool> AskOnMainThread(Func<Task<bool>> ask)
    {
        var answer = new TaskCompletionSource<Task<bool>>();
        MainThread.Run(() => answer.SetResult(ask()));
        return answer.Task.Unwrap();
    }
}
