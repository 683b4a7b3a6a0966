using System.IO;

namespace Engine;

/// <summary>Writes files so that a crash leaves the old or the new content, never a torn one.</summary>
public static class SafeFile
{
    /// <summary>Replaces the file in one step. The former content is kept beside it as ".bak" when asked.</summary>
    public static void Write(string path, ReadOnlySpan<byte> data, bool keepFormer = false) =>
        Write(path, data, path + ".new", keepFormer ? path + ".bak" : null);

    /// <param name="temporary">Where the data waits until all of it is on the disk.</param>
    /// <param name="former">Where the former content goes, if it is to be kept.</param>
    public static void Write(string path, ReadOnlySpan<byte> data, string temporary, string? former)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using (var file = new FileStream(temporary, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(data);
            file.Flush(flushToDisk: true);
        }
        if (former != null && File.Exists(path))
            File.Replace(temporary, path, former);
        else
            File.Move(temporary, path, overwrite: true);
    }

    public static void Write(string path, string text, bool keepFormer = false) =>
        Write(path, System.Text.Encoding.UTF8.GetBytes(text), keepFormer);

    /// <summary>Keeps all others from a file until the result is disposed. False while somebody else does.</summary>
    /// <param name="held">Nothing where the file cannot be written, by nobody.</param>
    public static bool TryLock(string path, out FileStream? held)
    {
        const int mostTries = 20;
        for (var tries = 1; ; tries++)
        {
            try
            {
                held = new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                held = null;
                if (IsLocked(path))
                    return false;
                // Whoever had it may have let go just now, or was only looking as we do.
                if (e is UnauthorizedAccessException || tries == mostTries)
                    return true;
            }
        }
    }

    static bool IsLocked(string path)
    {
        try
        {
            using var _ = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read);
            return false;
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException or UnauthorizedAccessException)
        {
            return false;
        }
        catch (IOException)
        {
            return true;
        }
    }
}
