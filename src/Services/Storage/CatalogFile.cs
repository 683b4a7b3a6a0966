using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Threading;
using Engine;

namespace Services.Storage;

/// <summary>
/// The file with the player's progress and the copies that stand in for it. A crash at any moment leaves the old or the new content. A
/// damaged file is set aside, and never becomes the copy to go back to. So is a save that somebody else has put here while the game runs.
/// </summary>
sealed class CatalogFile(string path) : IDisposable
{
    const int RetryDelay = 20;   // milliseconds
    const int MostAside = 9;     // files of a kind; two computers that share the folder and both play would go on for ever

    readonly string _folder = Path.GetDirectoryName(path)!;
    readonly string _temporary = path + "_temp";   // new content that is being written
    readonly string _former = path + "_former";    // the content before the present one
    readonly string _replaced = path + "_replaced";   // the save that was given up last for another one
    readonly string _other = path + "_other";      // saves that came while the game ran, as long as the player has not decided about them
    readonly string _damaged = path + "_damaged";  // content that could not be read
    readonly string _lock = path + "_lock";        // held by the running game that saves here
    readonly HashSet<string> _lost = [];           // files whose content could not be read
    FileStream? _claim;
    bool _isUsedElsewhere, _doesWithoutUnreadable, _wasFolderMissing;

    /// <summary>
    /// The mark of what this game has read from the file, or written there last. Any other content has come from elsewhere.
    /// </summary>
    string _known = "";

    /// <summary>The mark of what was written last. A disk that has refused it may have taken it all the same.</summary>
    string _sent = "";

    DateTime _knownTime;   // when the file had its last change that this game knows of

    /// <summary>How long a game that is just ending, a virus scanner or a network may keep a file from being read.</summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(3);

    /// <summary>
    /// How long a virus scanner or a backup may keep the file from being replaced, as only Windows lets them. The game waits longer for its
    /// last save before it asks the player what to do.
    /// </summary>
    public static TimeSpan PatienceToReplace { get; set; } = OperatingSystem.IsWindows() ? TimeSpan.FromSeconds(0.5) : TimeSpan.Zero;

    /// <summary>
    /// The last save that somebody else has put in the place of this one while the game ran. It lies beside it until the player has decided
    /// which one stays. Null when there is none.
    /// </summary>
    public string? Other { get; private set; }

    /// <summary>True when somebody else has changed the file, or its disk has gone. The next write finds out what has happened.</summary>
    public bool IsTouched => File.GetLastWriteTimeUtc(path) != _knownTime;

    /// <summary>Looks for the newest content that can be read.</summary>
    /// <param name="parse">Reads the content; null when it is damaged.</param>
    /// <param name="notice">What the player has to know. With <see cref="StorageNotice.CannotRead"/> nothing may be written yet.</param>
    /// <returns>The content; null when there is none that can be read.</returns>
    public T? Read<T>(Func<byte[], T?> parse, out StorageNotice? notice) where T : class
    {
        var waiting = Stopwatch.StartNew();
        _isUsedElsewhere = !Claim();
        while (_isUsedElsewhere && waiting.Elapsed < Patience)
        {
            Thread.Sleep(RetryDelay);
            _isUsedElsewhere = !Claim();
        }
        notice = _isUsedElsewhere ? StorageNotice.OpenElsewhere : null;
        _lost.Clear();
        waiting.Restart();

        if (!TryRead(path, waiting, out var data))
        {
            notice = StorageNotice.CannotRead;
            return null;
        }
        _known = MarkOf(data);
        _knownTime = File.GetLastWriteTimeUtc(path);
        if (!_isUsedElsewhere)
            FindOther();
        var present = data == null ? null : parse(data);
        if (data != null && present == null)
            _lost.Add(path);

        // Content that is complete but not yet in its place is newer than any other. It follows the present save, or else somebody has put
        // another one here since, because he wants that.
        var isWaitingReadable = TryRead(_temporary, waiting, out var arriving);
        if (arriving != null && (present == null || Packing.HasRemark(arriving, _known)) && parse(arriving) is { } newest)
        {
            if (!_isUsedElsewhere)
                TakeIn(_temporary, arriving);
            return newest;
        }
        if (present != null)
            return present;
        if (!isWaitingReadable || !TryRead(_former, waiting, out var old))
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
    }

    /// <summary>Sets files aside that cannot be read, because the player does not want to wait for them any longer.</summary>
    public void DoWithoutUnreadable() => _doesWithoutUnreadable = true;

    /// <returns>False when another running game saves here.</returns>
    /// <exception cref="DirectoryNotFoundException">The folder has gone since the game began, and probably its disk.</exception>
    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder must not be written.</exception>
    public bool Write(byte[] data) => Put(Packing.WithRemark(data, _known));   // which says what it follows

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

    /// <summary>Gives up a save that the player was asked about. If others have come, the last of them waits for his decision.</summary>
    public void GiveUp(string other)
    {
        SetAside(other, _replaced);
        Other = FindOthers().LastOrDefault();
    }

    public void Delete()
    {
        foreach (var other in FindOthers())
            File.Delete(other);
        File.Delete(_replaced);
        File.Delete(_temporary);
        File.Delete(_former);
        File.Delete(path);   // last, because a copy that were left alone would be read instead
    }

    /// <summary>Lets other running games save here.</summary>
    public void Dispose()
    {
        _claim?.Dispose();
        _claim = null;
    }

    bool Put(byte[] data)
    {
        if (IsFolderGone())
            throw new DirectoryNotFoundException($"\"{_folder}\" has gone.");
        if (_isUsedElsewhere && !ClaimLate())
            return false;
        if (_lost.Remove(_temporary))
            SetAside(_temporary, _damaged);
        var mark = MarkOf(data);
        SafeFile.Write(path, data, _temporary, _former, PatienceToReplace, () =>
        {
            MakeWay();
            _sent = mark;
        });
        _known = mark;
        _knownTime = File.GetLastWriteTimeUtc(path);
        return true;
    }

    /// <summary>
    /// True while the disk is away on which the game has begun. The place of such a disk is an empty folder, or none. When somebody makes a
    /// folder where there was none, it takes the place of the former one.
    /// </summary>
    bool IsFolderGone()
    {
        if (Directory.Exists(_folder))
            return _claim != null && !_wasFolderMissing && !File.Exists(_lock) && !File.Exists(path) && !IsDeleted(_claim);
        _wasFolderMissing = true;
        return true;
    }

    /// <summary>True when somebody has deleted a file that the game holds. One whose disk has gone keeps its name.</summary>
    static bool IsDeleted(FileStream file) => OperatingSystem.IsLinux()
        && new FileInfo($"/proc/self/fd/{file.SafeFileHandle.DangerousGetHandle()}").LinkTarget?.EndsWith(" (deleted)") == true;

    /// <summary>Sets everything aside that the new content would destroy. Nothing is done before that lies on the disk.</summary>
    void MakeWay()
    {
        var present = ReadMark();
        if (present == _sent)
            _known = present;
        if (present != _known && present != "")
            SetOtherAside(present);
        foreach (var file in _lost)
            SetAside(file, _damaged);
        _lost.Clear();
    }

    void SetOtherAside(string mark)
    {
        // Another computer that shares the folder may bring the same save again and again.
        if (Other != null && MarkOf(SafeFile.Read(Other, PatienceToReplace)) == mark)
            File.Move(path, Other, overwrite: true);
        else
            Other = SetAside(path, _other);
    }

    /// <summary>Finds all saves that came while the game ran. Their numbers tell the order in which they came.</summary>
    string[] FindOthers() =>
        [.. Directory.GetFiles(_folder, Path.GetFileName(_other) + "*").OrderBy(static file => file.Length).ThenBy(static file => file)];

    /// <summary>
    /// Renames a file that somebody may still want. It gets a name of its own, and those before it keep theirs: the player may just be
    /// deciding about one.
    /// </summary>
    /// <returns>The new name.</returns>
    static string SetAside(string file, string name)
    {
        var aside = name;
        for (var number = 2; Path.Exists(aside) && number <= MostAside; number++)
            aside = $"{name}_{number}";
        if (File.Exists(file))   // the player may have taken it away
            File.Move(file, aside, overwrite: true);   // the newest one, when all names are taken
        return aside;
    }

    /// <summary>Puts content in its place that has waited beside it.</summary>
    void TakeIn(string file, byte[] content)
    {
        try
        {
            if (_lost.Remove(path))
                SetAside(path, _damaged);
            File.Move(file, path, overwrite: true);
            _known = MarkOf(content);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} could not take its place: {e.Message}");
        }
    }

    /// <summary>
    /// Looks for a save about which the player has not decided yet. One that he has chosen lies in the place of the former one, too.
    /// </summary>
    void FindOther()
    {
        try
        {
            foreach (var other in FindOthers())
                if (MarkOf(SafeFile.Read(other, TimeSpan.Zero)) == _known)
                    File.Delete(other);
                else
                    Other = other;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Saves beside {path} wait until the game starts again: {e.Message}");
        }
    }

    /// <summary>Makes this the only running game that saves here. False when another one was first.</summary>
    bool Claim()
    {
        if (_claim != null)
            return true;
        try
        {
            Directory.CreateDirectory(_folder);
            return SafeFile.TryLock(_lock, out _claim);
        }
        catch (LockRefusedException e)
        {
            Log.Warning($"The game does without {_lock}: {e.Message}");
            return true;   // the folder has a lock of its own, without which the game would not have started
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return true;   // nobody can save here, and the first save will say so
        }
    }

    /// <summary>Claims the file after another running game has ended. That works only if the other one never saved.</summary>
    bool ClaimLate()
    {
        if (!Claim())
            return false;
        if (ReadMark() == _known)
        {
            _isUsedElsewhere = false;
            return true;
        }
        Dispose();
        return false;
    }

    /// <summary>The mark of what lies in the file now. A file that the player does not want to wait for is as it was.</summary>
    string ReadMark()
    {
        try
        {
            return MarkOf(SafeFile.Read(path, PatienceToReplace));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException && _lost.Contains(path))
        {
            return _known;
        }
    }

    /// <summary>A short text that only this content has. Empty for a file that is not there.</summary>
    static string MarkOf(byte[]? content) => content == null ? "" : Convert.ToHexString(SHA256.HashData(content));

    /// <param name="data">The content of the file; null when there is no such file.</param>
    /// <returns>False when there is a file that cannot be read.</returns>
    bool TryRead(string file, Stopwatch waiting, out byte[]? data)
    {
        data = null;
        try
        {
            data = SafeFile.Read(file, _doesWithoutUnreadable ? TimeSpan.Zero : Patience - waiting.Elapsed);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Storage] Unable to read storage from file: {file}.\nException message: {e.Message}");
            if (_doesWithoutUnreadable)
                _lost.Add(file);
            return _doesWithoutUnreadable;
        }
    }
}
