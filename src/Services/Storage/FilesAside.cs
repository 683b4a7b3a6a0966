using System.IO;
using System.Linq;

namespace Services.Storage;

/// <summary>
/// Files that lie beside the player's save because somebody may still want them. Those of a kind are "data_other", "data_other_2" and so
/// on: each keeps its name, for the player may just be deciding about it.
/// </summary>
static class FilesAside
{
    /// <summary>Two who play at once in a shared folder would make one more with every save. So the last one is replaced.</summary>
    const int MostOfAKind = 9;

    /// <summary>All files of a kind, in the order in which they came.</summary>
    public static string[] List(string kind) =>
        [.. Directory.GetFiles(Path.GetDirectoryName(kind)!, Path.GetFileName(kind) + "*").OrderBy(static file => (file.Length, file))];

    /// <summary>The name for one more file of a kind.</summary>
    public static string FindName(string kind)
    {
        var name = kind;
        for (var number = 2; Path.Exists(name) && number <= MostOfAKind; number++)
            name = $"{kind}_{number}";
        return name;
    }

    /// <summary>Renames a file, unless the player has taken it away.</summary>
    /// <returns>Its new name.</returns>
    public static string Add(string file, string kind)
    {
        var name = FindName(kind);
        if (File.Exists(file))
            File.Move(file, name, overwrite: true);
        return name;
    }
}
