using System.IO;

namespace Engine;

/// <summary>Where the game reads its content, and where it keeps what belongs to the player.</summary>
public static class DataFolders
{
    static readonly object _making = new();   // several threads ask during the start
    static string? _player, _cache, _content;

    /// <summary>Settings, saves and logs. One switch moves it, which tests use.</summary>
    public static string Player
    {
        get
        {
            lock (_making)
                return _player ??= Make(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData,
                    Environment.SpecialFolderOption.Create), "restaurant"));
        }
        set => _player = Make(value);
    }

    /// <summary>What can be made again at any time.</summary>
    public static string Cache
    {
        get
        {
            lock (_making)
                return _cache ??= Make(Path.Combine(_player ?? Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData,
                    Environment.SpecialFolderOption.Create), _player == null ? "restaurant-cache" : "cache"));
        }
        set => _cache = Make(value);
    }

    /// <summary>The folder "content", beside the program or above it when it runs from its sources.</summary>
    public static string Content
    {
        get => _content ??= FindContent();
        set => _content = Path.GetFullPath(value);
    }

    /// <summary>The full path of a content file. A path that leaves the folder is refused.</summary>
    public static string ContentFile(string path)
    {
        var full = Path.GetFullPath(Path.Combine(Content, path));
        if (!full.StartsWith(Content + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            throw new IOException($"\"{path}\" leaves the content folder.");
        return full;
    }

    static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var content = Path.Combine(folder.FullName, "content");
            if (Directory.Exists(content)) return content;
        }
        throw new DirectoryNotFoundException($"There is no folder \"content\" beside or above {AppContext.BaseDirectory}.");
    }

    /// <summary>A folder that cannot be made or written is replaced by a temporary one: the game runs, but forgets.</summary>
    static string Make(string folder)
    {
        folder = Path.GetFullPath(folder);
        try
        {
            Directory.CreateDirectory(folder);
            var probe = Path.Combine(folder, $".probe{Environment.ProcessId}");
            File.WriteAllText(probe, "");
            File.Delete(probe);
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            var temporary = Directory.CreateTempSubdirectory("restaurant-").FullName;
            Log.Warning($"\"{folder}\" cannot be written ({e.Message}). What you play now is kept in {temporary} only.");
            return temporary;
        }
    }
}
