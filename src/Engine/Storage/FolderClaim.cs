using System.Diagnostics;
using System.IO;
using System.Threading;

namespace Engine;

/// <summary>
/// Keeps a player's folder for one run of the game, since two would overwrite each other's settings and saves. Whoever
/// comes second can call the run that has the folder. The claim ends with the program, however that ends.
/// </summary>
public sealed class FolderClaim : IDisposable
{
    const string LockFile = "lock";
    const int Beat = 200;   // milliseconds between two looks for a call

    readonly string _folder;
    readonly Lock _looking = new();   // held while somebody looks for a call
    readonly FileStream? _lock;   // none in a folder that must not be written: nobody can save there
    Timer? _listening;

    FolderClaim(string folder, FileStream? file) => (_folder, _lock) = (folder, file);

    /// <summary>Claims a folder. None when another run has it.</summary>
    public static FolderClaim? Take(string folder) =>
        SafeFile.TryLock(Path.Combine(folder, LockFile), out var held) ? new(folder, held) : null;

    /// <summary>Deletes everything that earlier runs have left in the folder.</summary>
    public void Empty()
    {
        foreach (var left in new DirectoryInfo(_folder).GetFileSystemInfos())
        {
            if (left is DirectoryInfo folder)
                folder.Delete(recursive: true);
            else if (left.Name != LockFile)
                left.Delete();
        }
    }

    /// <summary>Asks the run that has the folder to show itself. False when it does not answer in time.</summary>
    /// <param name="left">The folder, when that run was just ending.</param>
    public static bool Call(string folder, TimeSpan patience, out FolderClaim? left)
    {
        var call = CallFile(folder);
        File.WriteAllText(call, "");
        left = null;
        for (var start = Stopwatch.GetTimestamp(); left == null && Stopwatch.GetElapsedTime(start) < patience; Thread.Sleep(Beat / 4))
        {
            if (!File.Exists(call))
                return true;
            left = Take(folder);
        }
        File.Delete(call);
        return false;
    }

    /// <summary>Answers calls from now on, on another thread. A game that is ending has no window to show.</summary>
    /// <returns>Disposed, it leaves calls without an answer.</returns>
    public IDisposable Listen(Action called)
    {
        _listening = new(_ =>
        {
            if (!_looking.TryEnter())
                return;   // the disk hangs, and would take one thread after the other
            Answer(called);
            _looking.Exit();
        }, null, 0, Beat);
        return _listening;
    }

    void Answer(Action called)
    {
        if (App.IsQuitting || App.IsHidden || !File.Exists(CallFile(_folder)))
            return;
        try
        {
            File.Delete(CallFile(_folder));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return;   // it is still being written
        }
        called();
    }

    static string CallFile(string folder) => Path.Combine(folder, "call");

    public void Dispose()
    {
        _listening?.Dispose();
        _lock?.Dispose();   // the file stays: whoever deleted it could let two others in
    }
}
