using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Threading;
using Engine;

namespace Services.Storage;

/// <summary>
/// The file with the player's progress and the copies that stand in for it. A crash at any moment leaves the old or the new
/// content. A damaged file is set aside, and never becomes the copy to go back to.
/// </summary>
sealed class CatalogFile(string path) : IDisposable
{
    const int RetryDelay = 20;   // milliseconds

    readonly string _temporary = path + "_temp";      // on its way in
    readonly string _former = path + "_former";       // the content before the present one
    readonly string _lock = path + "_lock";
    readonly HashSet<string> _lost = [];   // files that hold something which could not be read
    FileStream? _claim;
    bool _isUsedElsewhere, _isNew, _doesWithoutUnreadable;
    byte[]? _readHash;

    /// <summary>How long a game that is just ending, a virus scanner or a network may keep a file from being read.</summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(3);

    /// <summary>Looks for the newest content that can be read.</summary>
    /// <param name="parse">Answers with nothing when the content is damaged.</param>
    /// <param name="notice">What the player has to know about it. With <see cref="StorageNotice.CannotRead"/> nothing may be written yet.</param>
    /// <returns>Nothing when there is none.</returns>
    public T? Read<T>(Func<byte[], T?> parse, out StorageNotice? notice) where T : class
    {
        var waiting = Stopwatch.StartNew();
        while ((_isUsedElsewhere = !Claim()) && waiting.Elapsed < Patience)
            Thread.Sleep(RetryDelay);
        notice = _isUsedElsewhere ? StorageNotice.OpenElsewhere : null;
        _lost.Clear();
        waiting.Restart();

        if (!TryRead(path, waiting, out var data))
            return Fail(out notice);
        _readHash = data == null ? null : SHA256.HashData(data);
        if (data != null && parse(data) is { } present)
            return present;
        if (data != null)
            _lost.Add(path);

        // Complete but not in its place: it is newer than all others.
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

    /// <summary>The player does not want to wait any longer for files that cannot be read. They are set aside.</summary>
    public void DoWithoutUnreadable() => _doesWithoutUnreadable = true;

    /// <returns>False when another running game saves here.</returns>
    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder must not be written.</exception>
    public bool Write(byte[] data)
    {
        if (_isUsedElsewhere && !ClaimLate())
            return false;
        if (_isNew && File.Exists(path))
            _lost.Add(path);   // a network folder that came late, for example
        _isNew = false;
        if (_lost.Count > 0)
        {
            // On a full disk, what cannot be read would lose its name and get no successor.
            var trial = path + "_trial";
            SafeFile.Write(trial, data);
            File.Delete(trial);
            SetLostAside();
        }
        SafeFile.Write(path, data, _temporary, _former);
        return true;
    }

    /// <summary>The copies go first: as long as there is one, the file itself is there too.</summary>
    public void Delete()
    {
        foreach (var file in (string[])[_temporary, _former, path])
            File.Delete(file);
    }

    /// <summary>Lets others save here.</summary>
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
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} could not take its place: {e.Message}");
        }
    }

    /// <summary>Each file keeps a name of its own, for somebody may still be able to read it.</summary>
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

    /// <summary>Two running games would overwrite each other's progress. False when another one was first.</summary>
    bool Claim()
    {
        if (_claim != null)
            return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_lock)!);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return true;   // nobody can save here, and the first save will say so
        }
        return SafeFile.TryLock(_lock, out _claim);
    }

    /// <summary>The other game has ended. If it never saved, this one can go on.</summary>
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

    static byte[]? HashOf(string file)
    {
        try
        {
            return File.Exists(file) ? SHA256.HashData(File.ReadAllBytes(file)) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [0];   // what it holds is not what was read
        }
    }

    /// <param name="data">Nothing when there is no such file.</param>
    /// <returns>False when nobody knows what it holds.</returns>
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
