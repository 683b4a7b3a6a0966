using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Threading;

namespace Engine;

/// <summary>
/// Brings to the disk whatever the game writes while it runs, except saves, which have a writer of their own. Nobody waits for it: each
/// file has a line of its own, so that one that hangs holds up neither the game nor another file. Changes of a file are made in their
/// order, and a later one takes the place of one that still waits.
/// </summary>
/// <remarks>Any thread may write. What the disk refuses is told in the log, once until it takes that file again.</remarks>
public static class DiskWriter
{
    /// <summary>Threads that stay when there is nothing to write. Further ones are there only as long as files hang.</summary>
    const int MostIdle = 2;

    /// <summary>A file that is being changed, or waits for it.</summary>
    sealed class PendingFile(string path)
    {
        public string Path => path;

        /// <summary>The change that comes next; null when the present one is the last.</summary>
        public Action? Next { get; private set; }

        /// <summary>Ends with the last change that anybody has asked for.</summary>
        public TaskCompletionSource<bool> LastEnd { get; private set; } = null!;

        public Task<bool> Replace(Action change)
        {
            if (Next == null)
                LastEnd = new(TaskCreationOptions.RunContinuationsAsynchronously);
            Next = change;
            return LastEnd.Task;
        }

        public (Action Change, TaskCompletionSource<bool> End) Take()
        {
            var change = Next!;
            Next = null;
            return (change, LastEnd);
        }
    }

    static readonly object _lock = new();
    static readonly Dictionary<string, PendingFile> _files = [];
    static readonly Queue<PendingFile> _ready = [];   // files of which nothing is being written
    static readonly HashSet<string> _refused = [];    // paths for which the log has told that the disk refuses them
    static int _idle;

    static DiskWriter() => StartThread();

    /// <summary>Replaces the file in one step.</summary>
    /// <param name="keepFormer">Keeps the former content beside it as ".bak".</param>
    /// <inheritdoc cref="Change" path="/returns"/>
    public static Task<bool> Write(string path, string text, bool keepFormer = false) =>
        Change(path, () => SafeFile.Write(path, text, keepFormer));

    /// <inheritdoc cref="Write(string, string, bool)"/>
    public static Task<bool> Write(string path, byte[] data) => Change(path, () => SafeFile.Write(path, data));

    /// <inheritdoc cref="Change" path="/returns"/>
    public static Task<bool> Delete(string path) => Change(path, () => SafeFile.Delete(path));

    /// <summary>Lets another thread change a file.</summary>
    /// <param name="path">The file, or whatever else has to keep an order of its own.</param>
    /// <returns>True when the disk has this change, or a later one in its place; false when it refuses.</returns>
    public static Task<bool> Change(string path, Action change)
    {
        lock (_lock)
        {
            if (!_files.TryGetValue(path, out var file))
            {
                file = new(path);
                _files.Add(path, file);
                MakeReady(file);
            }
            return file.Replace(change);
        }
    }

    /// <summary>Waits until everything is safe that was written before. False when a disk takes longer than that.</summary>
    public static bool Finish(TimeSpan patience)
    {
        Task[] all;
        lock (_lock)
            all = [.. _files.Values.Select(static file => file.LastEnd.Task)];
        return Task.WaitAll(all, patience);
    }

    static void MakeReady(PendingFile file)
    {
        _ready.Enqueue(file);
        Monitor.Pulse(_lock);
    }

    static void StartThread() => new Thread(WriteAll) { IsBackground = true, Name = "Disk" }.Start();

    static void WriteAll()
    {
        while (TakeNext(out var isLast) is { } file)
        {
            if (isLast)
                StartThread();   // this one may hang from now on
            WriteNext(file);
        }
    }

    /// <param name="isLast">True when no other thread waits for the next file.</param>
    /// <returns>Null when enough other threads wait already.</returns>
    static PendingFile? TakeNext(out bool isLast)
    {
        lock (_lock)
        {
            isLast = false;
            if (_ready.Count == 0 && _idle >= MostIdle)
                return null;
            _idle++;
            while (_ready.Count == 0)
                Monitor.Wait(_lock);
            _idle--;
            isLast = _idle == 0;
            return _ready.Dequeue();
        }
    }

    static void WriteNext(PendingFile file)
    {
        Action change;
        TaskCompletionSource<bool> end;
        lock (_lock)
            (change, end) = file.Take();
        var isWritten = TryChange(file.Path, change);
        lock (_lock)
        {
            if (file.Next == null)
                _files.Remove(file.Path);
            else
                MakeReady(file);
        }
        end.SetResult(isWritten);
    }

    static bool TryChange(string path, Action change)
    {
        try
        {
            change();
            lock (_lock)
                _refused.Remove(path);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or CryptographicException)
        {
            bool isNew;
            lock (_lock)
                isNew = _refused.Add(path);
            if (isNew)
                Log.Warning($"The disk does not take {path}: {error.Message}");
            return false;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return false;
        }
    }
}
