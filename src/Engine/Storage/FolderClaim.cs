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
    const int Beat = 200;   // milliseconds between two looks for a call

    readonly FileStream _lock;
    readonly string _call;
    Timer? _listening;

    FolderClaim(FileStream file, string call) => (_lock, _call) = (file, call);

    /// <summary>None when another run has the folder.</summary>
    public static FolderClaim? Take(string folder)
    {
        try
        {
            var file = new FileStream(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return new(file, CallFile(folder));
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>Deletes everything that earlier runs have left in the folder.</summary>
    public void Empty()
    {
        foreach (var left in new DirectoryInfo(Path.GetDirectoryName(_lock.Name)!).GetFileSystemInfos())
        {
            if (left is DirectoryInfo folder)
                folder.Delete(recursive: true);
            else if (left.FullName != _lock.Name)
                left.Delete();
        }
    }

    /// <summary>Asks the run that has the folder to show itself. False when it does not answer in time.</summary>
    public static bool Call(string folder, TimeSpan patience)
    {
        var call = CallFile(folder);
        File.WriteAllText(call, "");
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < patience; Thread.Sleep(Beat / 4))
            if (!File.Exists(call))
                return true;
        File.Delete(call);
        return false;
    }

    /// <summary>From now on calls are answered, on another thread.</summary>
    public void Listen(Action called) => _listening = new(_ =>
    {
        if (!File.Exists(_call))
            return;
        try
        {
            File.Delete(_call);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return;   // it is still being written
        }
        called();
    }, null, 0, Beat);

    static string CallFile(string folder) => Path.Combine(folder, "call");

    public void Dispose()
    {
        _listening?.Dispose();
        _lock.Dispose();   // the file stays: whoever deleted it could let two others in
    }
}
