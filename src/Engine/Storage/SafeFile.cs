using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Threading;

namespace Engine;

/// <summary>
/// Nobody can find out whether somebody holds this file, because it must not be opened. Deleting it could let two runs of the game in.
/// </summary>
public sealed class LockRefusedException(string path, Exception reason) : IOException(reason.Message, reason)
{
    public string Path { get; } = path;
}

/// <summary>
/// Writes files so that a crash leaves the old or the new content, never a torn one. It makes no folders: one that has gone while the game
/// runs lies on a disk that may come back.
/// </summary>
public static class SafeFile
{
    const int MostTries = 5, RetryDelay = 10;   // milliseconds
    const int LongestContent = 64 * 1024 * 1024;   // bytes; no file that the game writes here comes near it

    /// <summary>
    /// How long a virus scanner or a backup may keep a file from being replaced or deleted while it reads it, as only Windows lets them.
    /// </summary>
    static readonly TimeSpan _patienceToReplace = OperatingSystem.IsWindows() ? TimeSpan.FromSeconds(2) : TimeSpan.Zero;

    /// <summary>Threads that wait for a file which they read, and since when.</summary>
    static readonly ConcurrentDictionary<int, long> _readers = [];

    /// <summary>Seconds for which a disk may be silent before the player is told. One that has slept needs some.</summary>
    public const double LongestSilence = 3;

    /// <summary>True when somebody has waited for too long for a file that he reads.</summary>
    public static bool IsDiskSilent => _readers.Values.Any(static start => Stopwatch.GetElapsedTime(start).TotalSeconds > LongestSilence);

    /// <summary>Replaces the file in one step. The former content is kept beside it as ".bak" when asked.</summary>
    public static void Write(string path, ReadOnlySpan<byte> data, bool keepFormer = false) =>
        Write(path, data, path + ".new", keepFormer ? path + ".bak" : null, _patienceToReplace);

    /// <summary>Replaces the file in one step.</summary>
    /// <param name="temporary">Where the data waits until all of it is on the disk.</param>
    /// <param name="former">Where the former content goes, if it is to be kept.</param>
    /// <param name="patience">How long to wait for a virus scanner, or another program that holds the file.</param>
    /// <param name="makeWay">Called when all of the data is on the disk, right before it takes the place of the former content.</param>
    public static void Write(
        string path, ReadOnlySpan<byte> data, string temporary, string? former, TimeSpan patience = default, Action? makeWay = null)
    {
        foreach (var file in (string?[])[path, temporary, former])
            LetChange(file);
        WriteThrough(temporary, data, new() { Mode = FileMode.Create, Access = FileAccess.Write });
        makeWay?.Invoke();
        if (former != null && File.Exists(path))
            KeepFormer(path, former);
        Replace(path, temporary, patience);
        Disk.FlushFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
    }

    public static void Write(string path, string text, bool keepFormer = false) =>
        Write(path, System.Text.Encoding.UTF8.GetBytes(text), keepFormer);

    /// <summary>Replaces a file in one step that nobody but the player may read.</summary>
    public static void WriteSecret(string path, ReadOnlySpan<byte> data)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var arriving = path + ".new";
        Delete(arriving);   // one that is there would keep its own rights
        WriteThrough(arriving, data, options);
        Replace(path, arriving);
        Disk.FlushFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
    }

    /// <summary>Moves a file into the place of another one, if there is one.</summary>
    public static void Replace(string path, string arriving)
    {
        LetChange(path);
        Replace(path, arriving, _patienceToReplace);
    }

    /// <summary>Deletes a file, if it is there.</summary>
    public static void Delete(string path)
    {
        if (!File.Exists(path))
            return;   // there may be no folder either, which would be an error
        LetChange(path);
        Insist(() => File.Delete(path), _patienceToReplace);
    }

    /// <summary>Reads a file that another program, such as a virus scanner, may hold for a moment.</summary>
    /// <returns>
    /// Nothing when there is no such file. Of one that is longer than any of the game, only the beginning, which is as good as damaged.
    /// </returns>
    /// <exception cref="IOException">It is there, but could not be read in all that time.</exception>
    /// <exception cref="UnauthorizedAccessException"><inheritdoc cref="IOException"/></exception>
    public static byte[]? Read(string path, TimeSpan patience)
    {
        var start = Stopwatch.GetTimestamp();
        _readers[Environment.CurrentManagedThreadId] = start;
        try
        {
            for (; ; Thread.Sleep(RetryDelay))
            {
                try
                {
                    return ReadBeginning(path);
                }
                catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
                {
                    return null;
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException && Stopwatch.GetElapsedTime(start) < patience)
                {
                }
            }
        }
        finally
        {
            _readers.TryRemove(Environment.CurrentManagedThreadId, out _);
        }
    }

    /// <summary>Reads a file that nobody waits for. Nothing when there is none, and when it cannot be read.</summary>
    public static byte[]? TryRead(string path)
    {
        try
        {
            return Read(path, TimeSpan.Zero);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"\"{path}\" cannot be read: {e.Message}");
            return null;
        }
    }

    static byte[] ReadBeginning(string path)
    {
        if (new FileInfo(path) is not { Exists: true, Length: > LongestContent })
            return File.ReadAllBytes(path);
        using var file = File.OpenRead(path);
        var beginning = new byte[LongestContent];
        file.ReadExactly(beginning);
        return beginning;
    }

    /// <inheritdoc cref="Read"/>
    public static string? ReadText(string path, TimeSpan patience = default)
    {
        if (Read(path, patience) is not { } data)
            return null;
        using var text = new StreamReader(new MemoryStream(data));
        return text.ReadToEnd();
    }

    /// <summary>Keeps all others from a file until the result is disposed. False while somebody else does.</summary>
    /// <param name="held">Nothing where nobody can write.</param>
    /// <exception cref="LockRefusedException"/>
    public static bool TryLock(string path, out FileStream? held)
    {
        held = null;
        var isOfOthers = false;
        for (var tries = 1; ; tries++)
        {
            try
            {
                held = isOfOthers
                    ? new(path, FileMode.Open, FileAccess.Read, FileShare.None)
                    : new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                return true;
            }
            catch (IOException e) when (IsHeld(e))
            {
                // Whoever has it may only be starting or ending, or be a program that looks through all files.
                if (tries == MostTries)
                    return false;
                Thread.Sleep(RetryDelay);
            }
            catch (UnauthorizedAccessException) when (!isOfOthers && File.Exists(path))
            {
                isOfOthers = true;   // as after a backup was restored by an administrator; who may read the file can lock it too
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return CanWrite(Path.GetDirectoryName(Path.GetFullPath(path))!) ? throw new LockRefusedException(path, e) : true;
            }
        }
    }

    /// <summary>Lets Windows change a file that is marked read-only, as some backups leave theirs. Other systems always do.</summary>
    static void LetChange(string? path)
    {
        if (OperatingSystem.IsWindows() && File.Exists(path))
            File.SetAttributes(path, File.GetAttributes(path) & ~FileAttributes.ReadOnly);
    }

    static void Replace(string path, string arriving, TimeSpan patience) =>
        Insist(() => File.Move(arriving, path, overwrite: true), patience);

    /// <summary>Changes a file as soon as no other program keeps it from us.</summary>
    static void Insist(Action change, TimeSpan patience)
    {
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(RetryDelay))
        {
            try
            {
                change();
                return;
            }
            catch (Exception e) when (IsKeptFromUs(e) && Stopwatch.GetElapsedTime(start) < patience)
            {
            }
        }
    }

    static void WriteThrough(string path, ReadOnlySpan<byte> data, FileStreamOptions options)
    {
        try
        {
            using var file = new FileStream(path, options);
            file.Write(data);
            Disk.Flush(file);
        }
        catch (IOException)
        {
            DropPart(path);
            throw;
        }
    }

    /// <summary>Deletes half a file, which would only take room from the next try.</summary>
    static void DropPart(string path)
    {
        try
        {
            if (new FileInfo(path).LinkTarget == null)   // a link is the player's own, and takes no room
                File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The disk takes nothing at all.
        }
    }

    /// <summary>
    /// Copies the former content. The copy is whole before it takes the place of the one before it. The new content is worth more than any
    /// copy: when there can be none, it is written all the same.
    /// </summary>
    static void KeepFormer(string path, string former)
    {
        var arriving = former + ".new";
        try
        {
            File.Delete(arriving);
            if (!Disk.TryLink(path, arriving))
                File.Copy(path, arriving);
            File.Move(arriving, former, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"\"{former}\" stays as it was: {e.Message}");
        }
    }

    /// <summary>Whether another program may be behind the error. Windows denies access to files that somebody only reads.</summary>
    static bool IsKeptFromUs(Exception error) => error is UnauthorizedAccessException || error is IOException io && IsHeld(io);

    /// <summary>Whether the error says that another program keeps everybody from the file.</summary>
    static bool IsHeld(IOException error)
    {
        const int wouldBlock = 11, wouldBlockOnMac = 35, sharingViolation = 32, lockViolation = 33;
        var code = error.HResult & 0xFFFF;
        if (OperatingSystem.IsWindows())
            return code is sharingViolation or lockViolation;
        return code == (OperatingSystem.IsMacOS() ? wouldBlockOnMac : wouldBlock);
    }

    static bool CanWrite(string folder)
    {
        var probe = Path.Combine(folder, $".probe{Environment.ProcessId}");
        try
        {
            File.WriteAllText(probe, "");
            File.Delete(probe);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
