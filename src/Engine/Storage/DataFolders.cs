using System.IO;
using System.Linq;

namespace Engine;

/// <summary>Where the game reads its content, and where it keeps what belongs to the player.</summary>
public static class DataFolders
{
    const string DeveloperEnding = "-dev", OwnName = "restaurant", CacheName = "cache";

    static readonly object _making = new();   // several threads ask during the start
    static string? _player, _cache, _content;
    static bool _isPlayerChosen;   // by a switch or a test
    static string[] _added = [];

    static DataFolders() => GameLoop.OnReset(static () => _added = []);

    /// <summary>The folder of settings, saves and logs. One switch moves it, which tests use.</summary>
    public static string Player
    {
        get
        {
            lock (_making)
                return _player ??= MakePlayer(Path.Combine(PlaceOf(Environment.SpecialFolder.ApplicationData), OwnName));
        }
        set
        {
            _isPlayerChosen = true;
            _player = MakePlayer(value);
        }
    }

    /// <summary>
    /// The folder that should have been <see cref="Player"/>, when it could not be made and the game will forget this run.
    /// </summary>
    public static string? MissingPlayer { get; private set; }

    /// <summary>
    /// The folder for what can be made again at any time. It lies where the system has such things, or in the player's folder if that was
    /// chosen.
    /// </summary>
    public static string Cache
    {
        get
        {
            lock (_making)
                return _cache ??= _isPlayerChosen ? Make(Path.Combine(Player, CacheName)) : MakeUsualCache();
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

    /// <summary>Whether content that only developers have is read too.</summary>
    public static bool HasDeveloperContent { get; set; } = true;

    /// <summary>
    /// The folders that are read as if they were one: the game's content, what only developers have, and what came later.
    /// </summary>
    static string[] ContentRoots
    {
        get
        {
            var ofDevelopers = Content + DeveloperEnding;
            return HasDeveloperContent && Directory.Exists(ofDevelopers) ? [Content, ofDevelopers, .. _added] : [Content, .. _added];
        }
    }

    /// <summary>Adds a folder of content that came after the game. What the game has brought along holds over it.</summary>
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
                if (files.TryAdd(path, file) || Array.IndexOf(_added, root) >= 0)
                    continue;
                var former = ContentProblem.RelativeName(files[path]);
                Assets.Report(new(ContentProblem.RelativeName(file), 0, $"{former} has the same path"));
            }
        }
        return files;
    }

    /// <summary>
    /// Where the disk begins on which a path lies, such as "/media/stick" or "E:\". The empty place of a disk that was pulled out lies on
    /// another one. Empty where the system does not tell.
    /// </summary>
    public static string FindDisk(string path)
    {
        try
        {
            const string space = @"\040";   // as Linux writes it
            var disks = DriveInfo.GetDrives().Select(static disk => disk.Name.Replace(space, " ")).ToHashSet();
            var place = Directory.Exists(path) ? Directory.ResolveLinkTarget(path, returnFinalTarget: true)?.FullName ?? path : path;
            while (!disks.Contains(place) && Path.GetDirectoryName(place) is { } above)
                place = above;
            return place;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return "";
        }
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

    /// <summary>The path of a folder of the system, or one that cannot be made where the player has none.</summary>
    static string PlaceOf(Environment.SpecialFolder kind)
    {
        var place = Environment.GetFolderPath(kind, Environment.SpecialFolderOption.DoNotVerify);
        return place != "" ? place : Path.Combine(Path.GetPathRoot(AppContext.BaseDirectory)!, "nobody");
    }

    static string MakeUsualCache()
    {
        var cache = Make(Path.Combine(CachesOfSystem(), OwnName));
        var former = Path.Combine(Player, CacheName);   // of earlier versions, hundreds of megabytes
        try
        {
            if (Directory.Exists(former) && former != cache)
                Directory.Delete(former, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"\"{former}\" is not needed any more, but cannot be deleted: {e.Message}");
        }
        return cache;
    }

    static string CachesOfSystem()
    {
        if (OperatingSystem.IsWindows())
            return PlaceOf(Environment.SpecialFolder.LocalApplicationData);
        if (OperatingSystem.IsMacOS())
            return Path.Combine(PlaceOf(Environment.SpecialFolder.UserProfile), "Library", "Caches");
        return Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { } chosen && Path.IsPathRooted(chosen) ? chosen
            : Path.Combine(PlaceOf(Environment.SpecialFolder.UserProfile), ".cache");
    }

    static string MakePlayer(string folder)
    {
        var made = Make(folder);
        MissingPlayer = made == Path.GetFullPath(folder) ? null : Path.GetFullPath(folder);
        return made;
    }

    /// <summary>
    /// Makes a folder. One that cannot be made is replaced by a temporary one: the game runs, but forgets. One that is there stays, for the
    /// player's progress may lie in it. Nobody tries here whether it can be written, because the start would wait for a disk that hangs.
    /// </summary>
    static string Make(string folder)
    {
        folder = Path.GetFullPath(folder);
        try
        {
            Directory.CreateDirectory(folder);
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            var temporary = MakeTemporary();
            Log.Warning($"\"{folder}\" cannot be made ({e.Message}). What belongs there is kept in {temporary} only.");
            return temporary;
        }
    }

    /// <summary>
    /// Makes a temporary folder, the same for every start, so that they do not leave one after the other behind. Where it is somebody
    /// else's, a new one.
    /// </summary>
    static string MakeTemporary()
    {
        const UnixFileMode onlyPlayer = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        var folder = Path.Combine(Path.GetTempPath(), $"{OwnName}-{Environment.UserName}");
        try
        {
            if (OperatingSystem.IsWindows())
                return Directory.CreateDirectory(folder).FullName;
            if (Directory.CreateDirectory(folder, onlyPlayer) is { LinkTarget: null, UnixFileMode: onlyPlayer })
            {
                _ = Directory.GetFileSystemEntries(folder);   // refused to everybody but the owner
                return folder;
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Then a new one.
        }
        return Directory.CreateTempSubdirectory(OwnName + "-").FullName;
    }
}
