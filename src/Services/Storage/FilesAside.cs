using System.IO;
using System.Linq;
using Engine;

namespace Services.Storage;

/// <summary>
/// Files of a kind that lie beside the player's save because somebody may still want them: "data_other", "data_other_2" and so on. Each
/// keeps its name, for the player may just be deciding about it.
/// </summary>
sealed class FilesAside(string path)
{
    /// <summary>
    /// How many files of the kind there can be. A further one replaces the last: two who play at once in a shared folder would else make
    /// one more with every save.
    /// </summary>
    const int Most = 9;

    /// <summary>All files of the kind, by their numbers.</summary>
    public IEnumerable<string> All =>
        Directory.GetFiles(Path.GetDirectoryName(path)!, Path.GetFileName(path) + "*").OrderBy(static file => (file.Length, file));

    /// <summary>The files with such a content. One that cannot be read is none of them.</summary>
    public IEnumerable<string> With(Predicate<byte[]> content) => All.Where(file => SafeFile.TryRead(file) is { } found && content(found));

    /// <summary>Renames a file, unless the player has taken it away. What comes again and again is kept once.</summary>
    /// <param name="isSpare">True for content that nobody needs here any more. The file takes its name.</param>
    /// <returns>Its new name.</returns>
    public string Add(string file, Predicate<byte[]>? isSpare = null)
    {
        var content = SafeFile.TryRead(file);
        var name = With(found => found.AsSpan().SequenceEqual(content) || isSpare?.Invoke(found) == true).FirstOrDefault() ?? FindName();
        if (File.Exists(file))
            File.Move(file, name, overwrite: true);
        return name;
    }

    /// <summary>The name for one more file.</summary>
    public string FindName()
    {
        var name = path;
        for (var number = 2; Path.Exists(name) && number <= Most; number++)
            name = $"{path}_{number}";
        return name;
    }
}
