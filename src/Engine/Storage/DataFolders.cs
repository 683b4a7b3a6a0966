using System.IO;

namespace Engine;

/// <summary>Where the game reads its content, and where it keeps what belongs to the player.</summary>
public static class DataFolders
{
    const string DeveloperEnding = "-dev";

    static readonly object _making = new();   // several threads ask during the start
    static string? _player, _cache, _content;
    static string[] _added = [];

    static DataFolders() => GameLoop.OnReset(static () => _added = []);

    /// <summary>Settings, saves and logs. One switch moves it, which tests use.</summary>
    public static string Player
    {
        get
        {
            lock (_making)
                return _player ??= MakePlayer(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData,
                    Environment.SpecialFolderOption.Create), "restaurant"));
        }
        set => _player = MakePlayer(value);
    }

    /// <summary>The folder that should have been <see cref="Player"/>, when it could not be made and the game will forget this run.</summary>
    public static string? MissingPlayer { get; private set; }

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

    /// <summary>
    /// The folder "content", beside the program or above it when it runs from its sources. What lies beside it in "content-dev" is
    /// found as well; players do not get that.
    /// </summary>
    public static string Content
    {
        get => _content ??= FindContent();
        set => _content = Path.GetFullPath(value);
    }

    /// <summary>Off, the content is what players get.</summary>
    public static bool HasDeveloperContent { get; set; } = true;

    /// <summary>The folders that are read as if they were one: the game's content, what only developers have, and what came later.</summary>
    static string[] ContentRoots => HasDeveloperContent && Directory.Exists(Content + DeveloperEnding) ? [Content, Content + DeveloperEnding, .. _added] : [Content, .. _added];

    /// <summary>A folder of content that came after the game. What the game has brought along holds over it.</summary>
    public static void AddContent(string folder)
    {
        folder = Path.GetFullPath(folder);
        if (Array.IndexOf(_added, folder) < 0)
            _added = [.. _added, folder];
        Assets.ListAnew();
        SpriteLibrary.ListAnew();
    }

    /// <summary>The full path of a content file. A path that leaves the content is refused.</summary>
    public static string ContentFile(string path)
    {
        var found = "";
        foreach (var root in ContentRoots)
        {
            var full = Path.GetFullPath(Path.Combine(root, path));
            if (!full.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                throw new IOException($"\"{path}\" leaves the content folder.");
            if (found == "" || !File.Exists(found))
                found = full;
        }
        return found;
    }

    /// <summary>All files with an ending such as ".xml" below a folder of the content, by their paths in it without that ending.</summary>
    public static Dictionary<string, string> ContentFiles(string folder, string ending)
    {
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var root in ContentRoots)
        {
            var start = Path.Combine(root, folder);
            if (!Directory.Exists(start))
                continue;
            foreach (var file in Directory.EnumerateFiles(start, "*" + ending, SearchOption.AllDirectories))
            {
                var path = Path.GetRelativePath(start, file).Replace('\\', '/')[..^ending.Length];
                if (!files.TryAdd(path, file) && Array.IndexOf(_added, root) < 0)
                    Assets.Report(new(ContentProblem.RelativeName(file), 0, $"{ContentProblem.RelativeName(files[path])} has the same path"));
            }
        }
        return files;
    }

    static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var content = Path.Combine(folder.FullName, "content");
            if (Directory.Exists(content))
                return content;
        }
        throw new DirectoryNotFoundException($"There is no folder \"content\" beside or above {AppContext.BaseDirectory}.");
    }

    static string MakePlayer(string folder)
    {
        var made = Make(folder);
        MissingPlayer = made == Path.GetFullPath(folder) ? null : Path.GetFullPath(folder);
        return made;
    }

    /// <summary>
    /// A folder that cannot be made is replaced by a temporary one: the game runs, but forgets. One that is there but cannot be written
    /// stays, for the player's progress may lie in it.
    /// </summary>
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
            if (Directory.Exists(folder))
            {
                Log.Warning($"\"{folder}\" cannot be written ({e.Message}). Nothing new is kept there.");
                return folder;
            }
            var temporary = Directory.CreateTempSubdirectory("restaurant-").FullName;
            Log.Warning($"\"{folder}\" cannot be written ({e.Message}). What you play now is kept in {temporary} only.");
            return temporary;
        }
    }
}
