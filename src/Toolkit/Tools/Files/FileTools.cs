using System.IO;

namespace Varnholt.Tools;

/// <summary>
/// Works with paths of folders, written with "/" and one at the end. Whatever creates or deletes refuses an empty path,
/// the root of a disk and a path that climbs out with "..".
/// </summary>
public static class FileTools
{
    const string ResourcesFolder = "resources";

    public static string NormalizePath(string path) =>
        path.Replace(Path.DirectorySeparatorChar, '/').TrimEnd('/') + "/";

    /// <summary>Gives a path its "/" at the end like <see cref="NormalizePath"/>, but separators inside it stay as they are.</summary>
    public static string NormalizePathEnd(string path) =>
        path.TrimEnd(Path.DirectorySeparatorChar, Path.AltDirectorySeparatorChar) + "/";

    /// <summary>Creates the folder with all above it when it is missing.</summary>
    public static void ForcePath(string path) => Directory.CreateDirectory(Checked(path));

    /// <summary>Empties a folder; the folder itself stays. A missing one is no error.</summary>
    public static void DeleteFrom(string path, DeleteFromFlags flags)
    {
        var folder = Checked(path);
        if (!Directory.Exists(folder))
            return;

        if ((flags & DeleteFromFlags.DeleteFiles) != 0)
        {
            foreach (var file in Directory.GetFiles(folder))
                File.Delete(file);
        }
        if ((flags & DeleteFromFlags.DeleteDirectories) != 0)
        {
            foreach (var inner in Directory.GetDirectories(folder))
                Directory.Delete(inner, recursive: true);
        }
    }

    /// <summary>The path relative to a folder.</summary>
    public static string GetRelativePath(string fullPath, string initialPath)
    {
        var relative = Path.GetRelativePath(initialPath, fullPath).Replace(Path.DirectorySeparatorChar, '/');
        return relative == "." ? "" : relative;
    }

    /// <summary>The part of a path after the folder "resources", or the path itself when it is not below one.</summary>
    public static string ExtractResourcePath(string path)
    {
        int start = path.IndexOf(ResourcesFolder, StringComparison.OrdinalIgnoreCase);
        if (start < 0)
            return path;
        var rest = path[(start + ResourcesFolder.Length)..];
        if (rest.Length > 0 && rest[0] is '/' or '\\')
            rest = rest[1..];
        return rest.Length == 0 ? "" : NormalizePath(rest);
    }

    static string Checked(string path)
    {
        if (string.IsNullOrWhiteSpace(path))
            throw new ArgumentException("The path of a folder is empty", nameof(path));
        if (Array.IndexOf(path.Split('/', '\\'), "..") >= 0)
            throw new ArgumentException($"The path '{path}' leads out of its folder", nameof(path));

        var folder = NormalizePath(path);
        var full = Path.GetFullPath(folder);
        if (full == Path.GetPathRoot(full))
            throw new ArgumentException($"The path '{path}' is the root of a disk", nameof(path));
        return folder;
    }
}
