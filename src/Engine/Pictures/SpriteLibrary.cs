using System.Collections.Concurrent;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading;

namespace Engine;

/// <summary>
/// All pictures of content/art by their path, such as "ui/button". "people/waiter#head" is one group of a drawing,
/// in the drawing's full size; "people/waiter#head:ink" and "people/waiter#head:fill" are its outline and its colour alone.
/// "people/waiter[FFDDBB=F6CBA0 FCC39B=E8AC7C]#head" is the same in other colours.
/// Pixels are made in the background when something is first drawn, or before that on request.
/// </summary>
public static class SpriteLibrary
{
    const string MissingDrawing = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect x="4" y="4" width="92" height="92" rx="12" fill="#FF3FD0" stroke="#4B2338" stroke-width="6"/>
        <path d="M28 28L72 72M72 28L28 72" stroke="#FFF" stroke-width="12" stroke-linecap="round"/></svg>
        """;

    const int ColorLength = 6;   // digits

    static readonly ConcurrentDictionary<string, SvgDrawing> _drawings = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, Sprite> _sprites = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<string> _reported = new(StringComparer.OrdinalIgnoreCase);
    static Dictionary<string, string>? _files;
    static Sprite? _missing;

    static SpriteLibrary() => GameLoop.OnReset(Forget);

    /// <summary>The sprite that is shown in place of a picture that does not exist.</summary>
    public static Sprite Missing =>
        _missing ??= Make("missing", new(SvgDrawing.Read("missing", static () => MissingDrawing), "", PicturePass.Whole));

    /// <summary>The paths of all pictures, or of those in a folder.</summary>
    public static IEnumerable<string> PathsIn(string folder = "")
    {
        folder = Normalize(folder).Trim('/');
        return Files.Keys.Where(p => folder == "" || p.StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase)).Order();
    }

    /// <summary>The folders that hold pictures.</summary>
    public static IEnumerable<string> Folders =>
        Files.Keys.Where(p => p.Contains('/')).Select(p => p[..p.LastIndexOf('/')]).Distinct();

    public static bool Exists(string path) => Files.ContainsKey(FileOf(Split(Normalize(path)).Name));

    /// <summary>
    /// The sprite at a path. A wrong path is reported once, with the nearest right one, and <see cref="Missing"/> stands in.
    /// </summary>
    public static Sprite Find(string path)
    {
        if (TryFind(path, out var problem) is { } found)
            return found;
        if (_reported.Add(path))
            Log.Error(problem);
        return Missing;
    }

    /// <summary>The sprite at a path, or nothing when there is no such picture; the problem says why.</summary>
    public static Sprite? TryFind(string path, out string problem)
    {
        problem = "";
        path = Normalize(path);
        if (_sprites.TryGetValue(path, out var known))
            return known;
        var (name, group, pass) = Split(path);
        if (FindDrawing(name, out problem) is not { } drawing)
            return null;
        if (group != "" && !drawing.Has(group))
        {
            problem = $"content/art/{name}.svg has no group \"{group}\"{Nearest.Hint(group, drawing.Names)}";
            return null;
        }
        var sprite = Make(path, new(drawing, group, pass));
        _sprites[path] = sprite;
        return sprite;
    }

    /// <summary>The drawing behind a path, with other colours if the path asks for them.</summary>
    internal static SvgDrawing? FindDrawing(string name, out string problem)
    {
        problem = "";
        if (!Files.ContainsKey(FileOf(name)))
        {
            problem = $"no sprite \"{name}\"{Nearest.Hint(name, Files.Keys)}";
            return null;
        }
        try
        {
            return Read(name);
        }
        catch (Exception e) when (e is FormatException or IOException or UnauthorizedAccessException)
        {
            problem = $"content/art/{name}.svg cannot be read: {e.Message}";
            return null;
        }
    }

    /// <summary>Finds mistakes in all drawings, and what they use but the game cannot draw.</summary>
    public static IEnumerable<ContentProblem> CheckAll() =>
        PathsIn().AsParallel().AsOrdered().SelectMany(static path => SvgCheck.Run(Files[path]));

    /// <summary>Whether pictures that were drawn or asked for are still being made.</summary>
    public static bool IsBusy => PictureLoader.IsBusy;

    /// <inheritdoc cref="PictureLoader.Gather"/>
    public static void Gather() => PictureLoader.Gather();

    /// <summary>Has the pixels made of what may soon be shown. They stay only if it is.</summary>
    public static void Ask(IEnumerable<Sprite> sprites)
    {
        if (!Graphics.IsLive)
            return;
        foreach (var sprite in sprites)
            PictureLoader.Ask(sprite.Picture);
    }

    /// <summary>Lets go of the pixels of what is no longer shown.</summary>
    public static void Release(IEnumerable<Sprite> sprites)
    {
        foreach (var sprite in sprites)
            PictureLoader.Release(sprite.Picture);
    }

    /// <summary>How much of all that is to be seen can be seen, 0 to 1. Less than 1 while pictures are still being made.</summary>
    public static float Progress => PictureLoader.Progress;

    /// <summary>Makes pictures ready to be drawn, without stalling a frame. Progress goes from 0 to 1.</summary>
    public static async Task LoadAsync(IEnumerable<string> paths, Action<float>? progress = null, CancellationToken token = default)
    {
        var wanted = paths.ToArray();
        await Task.Run(() => ReadAhead(wanted), token);
        var sprites = wanted.Select(Find).ToArray();
        if (Graphics.IsDrawing)
        {
            foreach (var sprite in sprites)
                PictureLoader.Ask(sprite.Picture);
            for (var ready = CountReady(); ready < sprites.Length; ready = CountReady())
            {
                progress?.Invoke(ready / (float)sprites.Length);
                await Wait.NextFrame(token);
            }
        }
        progress?.Invoke(1);

        int CountReady() => sprites.Count(static sprite => sprite.IsReady);
    }

    internal static void ReadAhead(string[] paths) => Parallel.ForEach(paths, static path =>
    {
        try
        {
            var name = Split(Normalize(path)).Name;
            if (Files.ContainsKey(FileOf(name)))
                Read(name);
        }
        catch (Exception e) when (e is FormatException or IOException or UnauthorizedAccessException)
        {
            // It is reported when the sprite itself is asked for.
        }
    });

    static Sprite Make(string path, PictureOrigin origin)
    {
        var drawing = origin.Drawing;
        return new(new() { Origin = origin }, drawing.Size, drawing.Pivot, drawing.PixelsPerUnit, drawing.Border) { Name = path };
    }

    static SvgDrawing Read(string name) => _drawings.GetOrAdd(name, static n =>
    {
        var file = Files[FileOf(n)];
        return SvgDrawing.Read(n, () => n.EndsWith(']') ? Recolor(File.ReadAllText(file), ColorsOf(n)) : File.ReadAllText(file));
    });

    /// <summary>The name of a drawing without other colours.</summary>
    static string FileOf(string name) => name.IndexOf('[') is var bracket and > 0 ? name[..bracket] : name;

    static string ColorsOf(string name) => name[(name.IndexOf('[') + 1)..^1];

    static string Recolor(string svg, string colors)
    {
        var swaps = colors.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(c => c.Split('='))
            .ToDictionary(c => c[0], c => c[^1], StringComparer.OrdinalIgnoreCase);
        // All at once, so that two colours can change places.
        var painted = new StringBuilder(svg.Length);
        var copied = 0;
        for (var at = svg.IndexOf('#'); at >= 0; at = svg.IndexOf('#', at + 1))
        {
            var end = at + 1 + ColorLength;
            if (end >= svg.Length || char.IsLetterOrDigit(svg[end]))
                continue;
            if (!swaps.TryGetValue(svg.Substring(at + 1, ColorLength), out var other))
                continue;
            painted.Append(svg, copied, at + 1 - copied).Append(other);
            copied = end;
        }
        return painted.Append(svg, copied, svg.Length - copied).ToString();
    }

    static (string Name, string Group, PicturePass Pass) Split(string path)
    {
        var hash = path.IndexOf('#');
        if (hash < 0)
            return (path, "", PicturePass.Whole);
        var (name, group) = (path[..hash], path[(hash + 1)..]);
        if (group.EndsWith(":ink"))
            return (name, group[..^4], PicturePass.Ink);
        if (group.EndsWith(":fill"))
            return (name, group[..^5], PicturePass.Fill);
        return (name, group, PicturePass.Whole);
    }

    static string Normalize(string path)
    {
        path = path.Replace('\\', '/');
        if (path.StartsWith("art/", StringComparison.OrdinalIgnoreCase))
            path = path[4..];
        return path.Replace(".svg", "", StringComparison.OrdinalIgnoreCase);
    }

    static Dictionary<string, string> Files => _files ??= ListFiles();

    static Dictionary<string, string> ListFiles()
    {
        PictureCache.Open();
        return DataFolders.ContentFiles("art", ".svg");
    }

    /// <inheritdoc cref="Assets.ListAnew"/>
    internal static void ListAnew() => _files = null;

    static void Forget()
    {
        _drawings.Clear();
        _sprites.Clear();
        _reported.Clear();
        _files = null;
        _missing = null;
    }
}
