using System.IO;
using Engine;
using Varnholt.Tools.DictionaryExtensions;

namespace Varnholt.Tools;

/// <summary>
/// Knows which items the content has in each folder, from the list "resources.txt" with a path a line.
/// Folders stand there in lower case.
/// </summary>
public static class ResourcesManager
{
    static readonly List<string> _zeroList = [];
    static readonly Dictionary<string, List<string>> _pathCache = [];

    static ResourcesManager()
    {
        var list = Path.Combine(DataFolders.Content, "resources.txt");
        if (File.Exists(list))
            ReadIndex(File.ReadLines(list));
    }

    /// <summary>The names of the items directly in a folder. Shared: do not change it.</summary>
    public static List<string> GetItems(string path)
    {
        ArgumentOutOfRangeException.ThrowIfZero(path.Length, nameof(path));
        var folder = path.ToLowerInvariant().Replace(Path.DirectorySeparatorChar, '/');
        if (folder.EndsWith('/'))
            folder = folder[..^1];
        return _pathCache.GetValueOrDefault(folder, _zeroList);
    }

    static void ReadIndex(IEnumerable<string> lines)
    {
        foreach (var line in lines)
        {
            int end = line.LastIndexOf('/');
            var folder = end > 0 ? line[..end] : "";
            var item = end > 0 ? line[(end + 1)..] : line;
            _pathCache.GetOrCreateDefault(folder).Add(item);
        }
    }
}
