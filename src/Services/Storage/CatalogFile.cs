using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Threading;
using Engine;

namespace Services.Storage;

/// <summary>
/// The file with the player's progress, and the copies that stand in for it. A crash at any moment leaves the old or the new content. What
/// this game has not written there itself, such as a damaged file or somebody else's save, is set aside and never written over.
/// </summary>
sealed class CatalogFile(string path) : IDisposable
{
    const int RetryDelay = 20;   // milliseconds

    readonly string _folder = Path.GetDirectoryName(path)!;
    readonly string _temporary = path + "_temp";      // new content that is being written
    readonly string _former = path + "_former";       // the content before the present one
    readonly string _other = path + "_other";         // saves about which the player has not decided yet
    readonly string _replaced = path + "_replaced";   // saves that were given up for another one
    readonly string _damaged = path + "_damaged";     // content that could not be read
    readonly SaveLock _lock = new(path + "_lock");
    readonly HashSet<string> _lost = [];   // files whose content could not be read
    string _disk = "";
    bool _isUsedElsewhere;

    /// <summary>
    /// What lies in the file unless somebody else has changed it: the content that this game has read or written last. These are two after
    /// the disk has refused the second, which it may have taken all the same.
    /// </summary>
    byte[][] _own = [[]];

    DateTime _ownTime;   // of the last change of the file that was this game's

    /// <summary>How long a game that is just ending, a virus scanner or a network may keep a file from being read.</summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(3);

    /// <summary>
    /// How long a virus scanner or a backup may keep the file from being replaced, as only Windows lets them. The game waits longer for its
    /// last save before it asks the player what to do.
    /// </summary>
    public static TimeSpan PatienceToReplace { get; set; } = OperatingSystem.IsWindows() ? TimeSpan.FromSeconds(0.5) : TimeSpan.Zero;

    /// <summary>
    /// Where the last save lies that somebody else has put here while the game ran, until the player has decided which one stays. Null when
    /// there is none.
    /// </summary>
    public string? Other { get; private set; }

    /// <summary>True when somebody else has changed the file, or when it has gone.</summary>
    public bool IsTouched => File.GetLastWriteTimeUtc(path) != _ownTime;

    /// <summary>Looks for the newest content that can be read.</summary>
    /// <param name="parse">Reads the content; null when it is damaged.</param>
    /// <param name="doesWithoutUnreadable">True when the player does not want to wait any longer for files that cannot be read.</param>
    /// <param name="notice">What the player has to know. With <see cref="StorageNotice.CannotRead"/> nothing may be written yet.</param>
    /// <returns>The content; null when there is none that can be read.</returns>
    public T? Read<T>(Func<byte[], T?> parse, bool doesWithoutUnreadable, out StorageNotice? notice) where T : class
    {
        var waiting = Stopwatch.StartNew();
        for (_isUsedElsewhere = !_lock.Take(); _isUsedElsewhere && waiting.Elapsed < Patience; _isUsedElsewhere = !_lock.Take())
            Thread.Sleep(RetryDelay);
        notice = _isUsedElsewhere ? StorageNotice.OpenElsewhere : null;
        _disk = DataFolders.FindDisk(_folder);
        _lost.Clear();
        waiting.Restart();

        if (!TryRead(path, out var data))
        {
            notice = StorageNotice.CannotRead;
            return null;
        }
        _own = [data ?? []];
        _ownTime = File.GetLastWriteTimeUtc(path);
        FindOther();
        var present = data == null ? null : parse(data);
        if (data != null && present == null)
            _lost.Add(path);

        // Content that is complete but not yet in its place is newer than any other. It follows the present save, or else somebody has put
        // another one here since, because he wants that.
        var isWaitingReadable = TryRead(_temporary, out var arriving);
        if (arriving != null && (present == null || Packing.HasRemark(arriving, MarkOf(data!))) && parse(arriving) is { } newest)
        {
            if (!_isUsedElsewhere)
                TakeIn(_temporary, arriving);
            return newest;
        }
        if (present != null)
            return present;
        if (!isWaitingReadable || !TryRead(_former, out var old))
        {
            notice = StorageNotice.CannotRead;
            return null;
        }
        if (old != null && parse(old) is { } former)
        {
            notice ??= StorageNotice.RestoredFormer;
            return former;
        }
        if (old != null)
            _lost.Add(_former);
        if (_lost.Count > 0)
            notice ??= StorageNotice.StartedAnew;
        return null;

        // False when there is a file that cannot be read. Without any file, the content is null.
        bool TryRead(string file, out byte[]? content)
        {
            content = null;
            try
            {
                content = SafeFile.Read(file, doesWithoutUnreadable ? TimeSpan.Zero : Patience - waiting.Elapsed);
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"[Storage] Unable to read storage from file: {file}.\nException message: {e.Message}");
                if (doesWithoutUnreadable)
                    _lost.Add(file);
                return doesWithoutUnreadable;
            }
        }
    }

    /// <returns>False when another running game saves here.</returns>
    /// <exception cref="DirectoryNotFoundException">The disk is away on which the game has begun.</exception>
    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder must not be written.</exception>
    public bool Write(byte[] data) => Put(Packing.WithRemark(data, MarkOf(_own[0])));   // which says what it follows

    /// <summary>
    /// Writes a save from elsewhere. The present one is kept under a name of its own, because the next saves push it out of the usual copy.
    /// </summary>
    /// <inheritdoc cref="Write"/>
    public bool Replace(byte[] data)
    {
        if (!_isUsedElsewhere && !_lost.Contains(path) && File.Exists(path))
            SafeFile.Write(_replaced, File.ReadAllBytes(path));
        return Put(data);
    }

    /// <summary>
    /// Looks for a save that somebody else has put here. As long as the player changes nothing, it may stay in the place of his, which
    /// waits beside it: two computers that share the folder would else answer each other without end.
    /// </summary>
    public void FindOther()
    {
        if (_isUsedElsewhere)
            return;
        try
        {
            var waiting = FilesAside.List(_other).ToLookup(HoldsOwn);
            if (HoldsOwn(path))
            {
                Other = waiting[false].LastOrDefault();
                foreach (var copy in waiting[true])
                    File.Delete(copy);
                return;
            }
            Other = path;
            if (!waiting[true].Any() && !FilesAside.List(_replaced).Any(HoldsOwn))   // the player may have given it up over there
                SafeFile.Write(FilesAside.FindName(_other), _own[^1], _temporary, former: null, PatienceToReplace);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Saves beside {path} have to wait: {e.Message}");
        }
    }

    /// <summary>Gives up a save that lies beside the player's. If there are others, the last of them waits for his decision.</summary>
    public void GiveUp(string other)
    {
        FilesAside.Add(other, _replaced);
        FindOther();
    }

    public void Delete()
    {
        foreach (var other in FilesAside.List(_other))
            File.Delete(other);
        File.Delete(_replaced);
        File.Delete(_temporary);
        File.Delete(_former);
        File.Delete(path);   // last, because a copy that were left alone would be read instead
    }

    /// <summary>Lets other running games save here.</summary>
    public void Dispose() => _lock.Release();

    bool Put(byte[] data)
    {
        if (!File.Exists(path))
            MakeFolder();
        if (_isUsedElsewhere && !TakeLate())
            return false;
        if (_lost.Remove(_temporary))
            FilesAside.Add(_temporary, _damaged);
        SafeFile.Write(path, data, _temporary, _former, PatienceToReplace, () => MakeWay(data));
        _own = [data];
        _ownTime = File.GetLastWriteTimeUtc(path);
        return true;
    }

    /// <summary>
    /// Makes the folder anew when somebody has deleted or emptied it. The place of a disk that was pulled out looks the same, and must not
    /// get a save of its own.
    /// </summary>
    void MakeFolder()
    {
        if (DataFolders.FindDisk(_folder) != _disk)
            throw new DirectoryNotFoundException($"The disk of \"{_folder}\" is away.");
        _lock.Take();
        Preferences.SaveAnew();
    }

    /// <summary>Sets everything aside that the new content would destroy. Nothing is done before that lies on the disk.</summary>
    void MakeWay(byte[] arriving)
    {
        var present = ReadPresent();
        foreach (var file in FilesAside.List(_other))
        {
            // The player's own save has waited there, or the present one has come once more.
            var waiting = SafeFile.Read(file, PatienceToReplace);
            if (IsOwn(waiting) || waiting.AsSpan().SequenceEqual(present))
                File.Delete(file);
        }
        Other = IsOwn(present) ? FilesAside.List(_other).LastOrDefault() : FilesAside.Add(path, _other);
        foreach (var file in _lost)
            FilesAside.Add(file, _damaged);
        _lost.Clear();
        _own = [present ?? [], arriving];
    }

    /// <summary>Puts content in its place that has waited beside it.</summary>
    void TakeIn(string file, byte[] content)
    {
        try
        {
            if (_lost.Remove(path))
                FilesAside.Add(path, _damaged);
            File.Move(file, path, overwrite: true);
            _own = [content];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} could not take its place: {e.Message}");
        }
    }

    /// <summary>Saves here after another running game has ended. That is possible only if the other one never saved.</summary>
    bool TakeLate()
    {
        if (!_lock.Take())
            return false;
        _isUsedElsewhere = !IsOwn(ReadPresent());
        if (_isUsedElsewhere)
            _lock.Release();
        return !_isUsedElsewhere;
    }

    /// <summary>What lies in the file now. Null when there is none, or one for which the player does not want to wait.</summary>
    byte[]? ReadPresent()
    {
        try
        {
            return SafeFile.Read(path, PatienceToReplace);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException && _lost.Contains(path))
        {
            return null;
        }
    }

    bool HoldsOwn(string file) => IsOwn(SafeFile.Read(file, PatienceToReplace));

    /// <summary>True for content that this game has read from the file or written there, and when there is none.</summary>
    bool IsOwn(byte[]? content) => content == null || _own.Any(own => own.AsSpan().SequenceEqual(content));

    /// <summary>A short text that only this content has.</summary>
    static string MarkOf(byte[] content) => Convert.ToHexString(SHA256.HashData(content));
}
