using System.IO;

namespace Engine;

/// <summary>
/// Files that the game can make anew at any time: drawn pictures and made sounds. They are kept only while the disk has plenty of room, and
/// are the first to go when a save finds none. A crash may leave half of one, so whoever reads them has to notice that.
/// </summary>
public static class SpareFiles
{
    const long UsualRoomForOthers = 100_000_000;

    static bool _isTold;   // the log has told that nothing is kept

    static SpareFiles() => GameLoop.OnReset(static () =>
    {
        _isTold = false;
        RoomForOthers = UsualRoomForOthers;
    });

    /// <summary>Bytes of the disk that stay free for saves, and for other programs.</summary>
    internal static long RoomForOthers { get; set; } = UsualRoomForOthers;

    internal static string Sounds => Path.Combine(DataFolders.Cache, "sounds");

    internal static string Pictures => Path.Combine(DataFolders.Cache, "pictures.cache");

    /// <summary>Keeps a file, and waits for the disk. False when there is no room.</summary>
    internal static bool TryWrite(string path, ReadOnlySpan<byte> data)
    {
        var part = $"{path}.{Environment.ProcessId}";   // several games may write at once
        try
        {
            if (!Directory.Exists(DataFolders.Cache))
                throw new DirectoryNotFoundException("The folder has gone, and perhaps its disk.");
            DropLeft(Directory.CreateDirectory(Path.GetDirectoryName(path)!), Path.GetFileName(path));
            if (FreeRoomFor(path) - data.Length < RoomForOthers)
                throw new IOException("The disk is nearly full.");
            using (var file = File.Create(part))
                file.Write(data);
            File.Move(part, path, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            TryDelete(part);
            if (!_isTold)
                Log.Warning($"Pictures and sounds are not kept in {DataFolders.Cache}, and made anew at each start: {e.Message}");
            _isTold = true;
            return false;
        }
    }

    /// <summary>Deletes everything that can be made anew, if the disk has refused a save because it is full.</summary>
    /// <returns>True when there is more room now.</returns>
    public static bool TryMakeRoom(IOException refusal)
    {
        if (!Disk.IsFull(refusal))
            return false;
        var isAny = false;
        foreach (var (folder, pattern) in (ReadOnlySpan<(string, string)>)[(Sounds, "*"), (DataFolders.Cache, "pictures.cache*")])
            if (Directory.Exists(folder))
                foreach (var file in Directory.GetFiles(folder, pattern))
                    isAny |= TryDelete(file);
        if (isAny)
            Log.Warning("Kept pictures and sounds were deleted, because a save needs their room.");
        return isAny;
    }

    /// <summary>Deletes halves of a file that other runs of the game have left because they were killed.</summary>
    static void DropLeft(DirectoryInfo folder, string name)
    {
        foreach (var part in folder.GetFiles($"{name}.*"))
            if (part.LastWriteTime < Calendar.DeviceNow.AddHours(-1))
                TryDelete(part.FullName);
    }

    static long FreeRoomFor(string path)
    {
        try
        {
            return new DriveInfo(OperatingSystem.IsWindows() ? Path.GetPathRoot(path)! : Path.GetDirectoryName(path)!).AvailableFreeSpace;
        }
        catch (ArgumentException)
        {
            return long.MaxValue;   // a folder of a network, about which Windows does not tell
        }
    }

    static bool TryDelete(string file)
    {
        try
        {
            File.Delete(file);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
