using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Threading;
using Engine;

namespace Services.Storage;

/// <summary>
/// The file with the player's progress and the copies that stand in for it. A crash at any moment leaves the old or the new content. A
/// damaged file is set aside, and never becomes the copy to go back to.
/// </summary>
sealed class CatalogFile(string path) : IDisposable
{
    const int RetryDelay = 20;   // milliseconds

    readonly string _temporary = path + "_temp";   // new content that is being written
    readonly string _former = path + "_former";    // the content before the present one
    readonly string _replaced = path + "_replaced";   // the content that a save from elsewhere has replaced last
    readonly string _lock = path + "_lock";        // held by the running game that saves here
    readonly HashSet<string> _lost = [];           // files whose content could not be read
    FileStream? _claim;
    bool _isUsedElsewhere, _isNew, _doesWithoutUnreadable;
    byte[]? _readHash;   // of the content that was read
    readonly HashSet<string> _known = [];   // hashes of what this game has read from the file or written there last

    /// <summary>How long a game that is just ending, a virus scanner or a network may keep a file from being read.</summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(3);

    /// <summary>
    /// How long a virus scanner or a backup may keep the file from being replaced, as only Windows lets them. The game waits longer for its
    /// last save before it asks the player what to do.
    /// </summary>
    public static TimeSpan PatienceToReplace { get; set; } = OperatingSystem.IsWindows() ? TimeSpan.FromSeconds(0.5) : TimeSpan.Zero;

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
            return Fail(out notice);
        _readHash = data == null ? null : SHA256.HashData(data);
        _known.Add(NameOf(path));
        if (data != null && parse(data) is { } present)
        {
            // Another program has kept the file from being replaced until the game was ended: the newer content still waits beside it.
            var isLater = File.GetLastWriteTimeUtc(_temporary) > File.GetLastWriteTimeUtc(path);
            return isLater && TryRead(_temporary, waiting, out var waited) && waited != null ? parse(waited) ?? present : present;
        }
        if (data != null)
            _lost.Add(path);

        // New content that is complete but not yet in its place is newer than all others.
        if (!TryRead(_temporary, waiting, out var arriving))
            return Fail(out notice);
        if (arriving != null && parse(arriving) is { } newest)
        {
            if (!_isUsedElsewhere)
                TakeIn(_temporary);
            return newest;
        }
        if (!TryRead(_former, waiting, out var old))
            return Fail(out notice);
        if (old != null && parse(old) is { } former)
        {
            notice ??= StorageNotice.RestoredFormer;
            return former;
        }
        if (old != null)
            _lost.Add(_former);
        _isNew = _lost.Count == 0;
        if (!_isNew)
            notice ??= StorageNotice.StartedAnew;
        return null;

        static T? Fail(out StorageNotice? notice)
        {
            notice = StorageNotice.CannotRead;
            return null;
        }
    }

    /// <summary>Sets files aside that cannot be read, because the player does not want to wait for them any longer.</summary>
    public void DoWithoutUnreadable() => _doesWithoutUnreadable = true;

    /// <returns>False when another running game saves here.</returns>
    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder must not be written.</exception>
    public bool Write(byte[] data)
    {
        if (_isUsedElsewhere && !ClaimLate())
            return false;
        // Somebody else's save, for example in a network folder that was not there when the file was read.
        if (File.Exists(path) && !_known.Contains(NameOf(path)))
            _lost.Add(path);
        _isNew = false;
        if (_lost.Count > 0)
        {
            // Writing a trial first: on a full disk, files would be set aside although nothing can take their place.
            var trial = path + "_trial";
            SafeFile.Write(trial, data);
            File.Delete(trial);
            SetLostAside();
        }
        var present = NameOf(path);
        _known.Add(Convert.ToHexString(SHA256.HashData(data)));   // before, for a disk may fail after it has taken the file
        SafeFile.Write(path, data, _temporary, _former, PatienceToReplace);
        _known.Remove(present);
        _known.Add(Convert.ToHexString(SHA256.HashData(data)));
        return true;
    }

    /// <summary>
    /// Writes a save from elsewhere. The present one is kept under a name of its own, because the next saves push it out of the usual copy.
    /// </summary>
    /// <inheritdoc cref="Write"/>
    public bool Replace(byte[] data)
    {
        if (!_isUsedElsewhere && !_lost.Contains(path) && File.Exists(path))
            SafeFile.Write(_replaced, File.ReadAllBytes(path));
        return Write(data);
    }

    public void Delete()
    {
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

    void TakeIn(string file)
    {
        try
        {
            SetLostAside();
            File.Move(file, path);
            _known.Add(NameOf(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} could not take its place: {e.Message}");
        }
    }

    /// <summary>Renames files that could not be read. Each gets a name of its own, because somebody may still be able to read it.</summary>
    void SetLostAside()
    {
        foreach (var file in _lost.ToArray())
        {
            var aside = path + "_damaged";
            for (var number = 2; Path.Exists(aside); number++)
                aside = $"{path}_damaged_{number}";
            if (File.Exists(file))   // the player may have taken it away
                File.Move(file, aside);
            _lost.Remove(file);
        }
    }

    /// <summary>Makes this the only running game that saves here. False when another one was first.</summary>
    bool Claim()
    {
        if (_claim != null)
            return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_lock)!);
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
        if (HashOf(path).AsSpan().SequenceEqual(_readHash))
        {
            _isUsedElsewhere = false;
            return true;
        }
        Dispose();
        return false;
    }

    static string NameOf(string file) => HashOf(file) is { } hash ? Convert.ToHexString(hash) : "";

    static byte[]? HashOf(string file)
    {
        try
        {
            return File.Exists(file) ? SHA256.HashData(File.ReadAllBytes(file)) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [0];   // the hash of no content
        }
    }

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
