using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using Engine;

namespace Services.Storage;

/// <summary>
/// The file with the player's progress, and the copies that stand in for it. A crash at any moment leaves the old or the new content. What
/// this game has not written there itself, such as a damaged file or somebody else's save, is set aside and never written over.
/// </summary>
sealed class CatalogFile(string path) : IDisposable
{
    readonly string _folder = Path.GetDirectoryName(path)!;
    readonly string _temporary = path + "_temp";               // new content that is being written
    readonly string _former = path + "_former";                // the content before the present one
    readonly FilesAside _others = new(path + "_other");        // saves about which the player has not decided yet
    readonly FilesAside _replaced = new(path + "_replaced");   // saves that were given up for another one
    readonly FilesAside _damaged = new(path + "_damaged");     // content that could not be read
    readonly SaveLock _lock = new(path + "_lock");             // keeps out other running games
    readonly Dictionary<string, FilesAside> _inTheWay = [];    // files that the next save would destroy, and where each of them goes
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
    public bool IsTouched => new FileInfo(path) is not { Exists: true } file || file.LastWriteTimeUtc != _ownTime;

    /// <summary>Looks for the newest content that can be read.</summary>
    /// <param name="parse">Reads the content; null when it is damaged.</param>
    /// <param name="doesWithoutUnreadable">True when the player does not want to wait any longer for files that cannot be read.</param>
    /// <param name="notice">What the player has to know. With <see cref="StorageNotice.CannotRead"/> nothing may be written yet.</param>
    /// <returns>The content; null when there is none that can be read.</returns>
    public T? Read<T>(Func<byte[], T?> parse, bool doesWithoutUnreadable, out StorageNotice? notice) where T : class
    {
        _isUsedElsewhere = !_lock.Take(Patience);
        notice = _isUsedElsewhere ? StorageNotice.OpenElsewhere : null;
        _disk = DataFolders.FindDisk(_folder);
        _inTheWay.Clear();
        var waited = Stopwatch.StartNew();
        try
        {
            var data = Load(path);
            _own = [data ?? []];
            if (!_inTheWay.ContainsKey(path))   // a save that can be read only now would pass for somebody else's
                FindOther();
            var present = Parse(path, data);
            if (Load(_temporary) is { } arriving && parse(arriving) is { } waiting)
            {
                if (present == null || Packing.HasRemark(arriving, MarkOf(data!)))
                {
                    TakeIn(arriving);
                    return waiting;
                }
                _inTheWay[_temporary] = _others;   // somebody has put the present save here since
            }
            if (present != null)
                return present;
            var former = Parse(_former, Load(_former));
            if (former != null)
                notice ??= StorageNotice.RestoredFormer;
            else if (_inTheWay.Count > 0)
                notice ??= StorageNotice.StartedAnew;
            return former;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            notice = StorageNotice.CannotRead;
            return null;
        }

        byte[]? Load(string file)
        {
            try
            {
                return SafeFile.Read(file, doesWithoutUnreadable ? TimeSpan.Zero : Patience - waited.Elapsed);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"[Storage] Unable to read storage from file: {file}.\nException message: {e.Message}");
                if (!doesWithoutUnreadable)
                    throw;
                _inTheWay[file] = _damaged;
                return null;
            }
        }

        T? Parse(string file, byte[]? data)
        {
            var content = data == null ? null : parse(data);
            if (data != null && content == null)
                _inTheWay[file] = _damaged;
            return content;
        }
    }

    /// <returns>False when another running game saves here.</returns>
    /// <exception cref="DirectoryNotFoundException">The disk is away on which the game has begun.</exception>
    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder must not be written.</exception>
    public bool Write(byte[] data) => Put(Packing.WithRemark(data, MarkOf(_own[0])));   // the remark tells which content this one follows

    /// <summary>
    /// Writes a save from elsewhere. The present one is kept under a name of its own, because the next saves push it out of the usual copy.
    /// </summary>
    /// <inheritdoc cref="Write"/>
    public bool Replace(byte[] data)
    {
        if (!_isUsedElsewhere && File.Exists(path))
            SafeFile.Write(_replaced.FindName(), File.ReadAllBytes(path));
        var (own, time) = (_own, _ownTime);
        try
        {
            return Put(data);
        }
        finally
        {
            (_own, _ownTime) = (own, time);   // the new save is somebody else's until it is read, because it may yet be given up
        }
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
            var time = File.GetLastWriteTimeUtc(path);   // before the file is read, so that no later change escapes
            if (IsOwn(SafeFile.Read(path, PatienceToReplace)))
            {
                _ownTime = time;
                foreach (var copy in _others.With(IsOwn))
                    File.Delete(copy);
                Other = _others.All.LastOrDefault();
                return;
            }
            Other = path;
            // The player's own save may wait beside it already, or he has given it up on the other computer.
            if (!_others.With(IsOwn).Concat(_replaced.With(IsOwn)).Any())
            {
                ClearTemporary();
                SafeFile.Write(_others.FindName(), _own[^1], _temporary, former: null, PatienceToReplace);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Saves beside {path} have to wait: {e.Message}");
        }
    }

    /// <summary>Gives up a save that lies beside the player's. If there are others, the last of them waits for his decision.</summary>
    public void GiveUp(string other)
    {
        _replaced.Add(other);
        FindOther();
    }

    public void Delete()
    {
        // The save goes last, because a copy that were left alone would be read instead.
        foreach (var file in (string[])[.. _others.All, .. _replaced.All, _temporary, _former, path])
            File.Delete(file);
    }

    /// <summary>Lets other running games save here.</summary>
    public void Dispose() => _lock.Release();

    bool Put(byte[] data)
    {
        if (!File.Exists(path))
            MakeFolder();
        if (_isUsedElsewhere && !TakeLate())
            return false;
        ClearTemporary();
        SafeFile.Write(path, data, _temporary, _former, PatienceToReplace, () => MakeWay(data));
        _own = [data];
        return true;
    }

    /// <summary>Sets a save aside that has waited since the start where new content is written.</summary>
    void ClearTemporary()
    {
        if (!_inTheWay.TryGetValue(_temporary, out var kind))
            return;
        kind.Add(_temporary);
        _inTheWay.Remove(_temporary);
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
        if (IsOwn(present))
            FindOther();
        else
        {
            Other = _others.Add(path, isSpare: IsOwn);   // the player's own save has waited there
            present = null;
        }
        foreach (var (file, kind) in _inTheWay)
            kind.Add(file);
        _inTheWay.Clear();
        _own = [present ?? [], arriving];
        _ownTime = File.GetLastWriteTimeUtc(_temporary);   // the new content keeps this time when it moves to its place
    }

    /// <summary>Puts content in its place that has waited beside it.</summary>
    void TakeIn(byte[] content)
    {
        if (_isUsedElsewhere)
            return;
        try
        {
            if (_inTheWay.Remove(path))
                _damaged.Add(path);
            File.Move(_temporary, path, overwrite: true);
            _own = [content];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{_temporary} could not take its place: {e.Message}");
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
        catch (Exception e) when (e is IOException or UnauthorizedAccessException && _inTheWay.ContainsKey(path))
        {
            return null;
        }
    }

    /// <summary>True for content that this game has read from the file or written there, and when there is none.</summary>
    bool IsOwn(byte[]? content) => content == null || _own.Any(own => own.AsSpan().SequenceEqual(content));

    /// <summary>A short text that only this content has.</summary>
    static string MarkOf(byte[] content) => Convert.ToHexString(SHA256.HashData(content));
}
