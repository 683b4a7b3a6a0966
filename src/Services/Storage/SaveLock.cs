using System.Diagnostics;
using System.IO;
using System.Threading;
using Engine;

namespace Services.Storage;

/// <summary>Lets only one running game save in a folder. The lock ends with the program, however that ends.</summary>
sealed class SaveLock(string path)
{
    const int RetryDelay = 20;   // milliseconds

    FileStream? _held;

    /// <summary>
    /// Makes this the only running game that saves here, and the folder if there is none. False when another game was first.
    /// </summary>
    /// <param name="patience">How long to wait for a game that may be just ending.</param>
    public bool Take(TimeSpan patience = default)
    {
        for (var start = Stopwatch.GetTimestamp(); !TryTake(); Thread.Sleep(RetryDelay))
            if (Stopwatch.GetElapsedTime(start) >= patience)
                return false;
        return true;
    }

    bool TryTake()
    {
        if (_held != null && File.Exists(path))   // only Windows lets nobody delete it
            return true;
        Release();
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            return SafeFile.TryLock(path, out _held);
        }
        catch (LockRefusedException e)
        {
            Log.Warning($"The game does without {path}: {e.Message}");
            return true;   // the folder has a lock of its own, without which the game would not have started
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return true;   // nobody can save here, and the first save will say so
        }
    }

    public void Release()
    {
        _held?.Dispose();
        _held = null;
    }
}
