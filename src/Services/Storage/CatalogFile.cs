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
    static readonly TimeSpan _longestWait = TimeSpan.FromSeconds(3);   // for a game that is just ending

    readonly string _temporary = path + "_temp";      // on its way in
    readonly string _former = path + "_former";       // the content before the present one
    readonly string _damaged = path + "_damaged";
    readonly string _lock = path + "_lock";
    FileStream? _claim;
    bool _isUsedElsewhere, _isDamaged;
    byte[]? _readHash;

    /// <summary>Looks for the newest content that can be read.</summary>
    /// <param name="parse">Answers with nothing when the content is damaged.</param>
    /// <param name="notice">What the player has to know about it.</param>
    /// <returns>Nothing when there is none.</returns>
    public T? Read<T>(Func<byte[], T?> parse, out StorageNotice? notice) where T : class
    {
        var waiting = Stopwatch.StartNew();
        while (_isUsedElsewhere = !Claim())
        {
            if (waiting.Elapsed > _longestWait)
                break;
            Thread.Sleep(20);
        }
        notice = _isUsedElsewhere ? StorageNotice.OpenElsewhere : null;

        var data = Read(path);
        _readHash = data == null ? null : SHA256.HashData(data);
        if (data != null && parse(data) is { } present)
            return present;
        _isDamaged = File.Exists(path);

        // Complete but not in its place: it is newer than all others.
        if (Read(_temporary) is { } arriving && parse(arriving) is { } newest)
        {
            if (!_isUsedElsewhere)
                TakeIn(_temporary);
            return newest;
        }
        if (Read(_former) is { } old && parse(old) is { } former)
        {
            notice ??= StorageNotice.RestoredFormer;
            return former;
        }
        if (_isDamaged)
            notice ??= StorageNotice.StartedAnew;
        return null;
    }

    /// <returns>False when another running game saves here.</returns>
    /// <exception cref="IOException">The disk is full or broken.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder must not be written.</exception>
    public bool Write(byte[] data)
    {
        if (_isUsedElsewhere && !ClaimLate())
            return false;
        SafeFile.Write(path, data, _temporary, _isDamaged ? _damaged : _former);
        _isDamaged = false;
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
            if (_isDamaged)
                File.Replace(file, path, _damaged);
            else
                File.Move(file, path);
            _isDamaged = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} could not take its place: {e.Message}");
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

    static byte[]? HashOf(string file) => Read(file) is { } data ? SHA256.HashData(data) : null;

    static byte[]? Read(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Storage] Unable to read storage from file: {file}.\nException message: {e.Message}");
            return null;
        }
    }
}
