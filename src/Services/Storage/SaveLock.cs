using System.IO;
using Engine;

namespace Services.Storage;

/// <summary>Lets only one running game save in a folder. The lock ends with the program, however that ends.</summary>
sealed class SaveLock(string path)
{
    FileStream? _held;

    /// <summary>
    /// Makes this the only running game that saves here, and the folder if there is none. False when another game was first.
    /// </summary>
    public bool Take()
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
