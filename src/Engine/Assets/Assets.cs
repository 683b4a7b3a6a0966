using System.Diagnostics.CodeAnalysis;
using System.IO;
using System.Linq;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Everything that is authored, by its path in the content folder without an ending. A file is read when first asked
/// for and shared from then on. What is missing or wrong is reported, and the game goes on.
/// </summary>
public static class Assets
{
    static readonly Dictionary<string, object?> _loaded = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, Asset> _parts = new(StringComparer.OrdinalIgnoreCase);   // by "file#name"
    /// <summary>The root elements of files for which filling fields is not enough, and how these files are read.</summary>
    static readonly Dictionary<string, Func<XElement, ContentReader, Asset>> _readers = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Animator"] = AnimatorReader.Read,
        ["Figure"] = FigureReader.Read,
        ["NavigationGraph"] = NavigationGraph.Read,
    };
    static readonly Dictionary<string, string[]> _parameters = new(StringComparer.OrdinalIgnoreCase);   // of templates
    static readonly Dictionary<string, XElement> _unread = new(StringComparer.OrdinalIgnoreCase);   // read, but not made into anything yet
    static readonly Dictionary<string, int> _claims = new(StringComparer.OrdinalIgnoreCase);   // handles that are not released
    static readonly HashSet<string> _filling = new(StringComparer.OrdinalIgnoreCase);
    static readonly XmlReaderSettings _xmlSettings = new() { IgnoreWhitespace = true };
    static Dictionary<string, string>? _files;
    static Dictionary<string, XElement>? _styles;

    /// <summary>Raised for every mistake in content, besides the line in the log.</summary>
    public static event Action<ContentProblem>? ProblemFound;

    static Assets() => GameLoop.OnReset(Forget);

    /// <summary>Handles whose pictures are on their way.</summary>
    internal static HashSet<object> AwaitedPictures { get; } = [];

    /// <summary>Whether somebody has asked for a picture by its address, and does not have it yet.</summary>
    public static bool IsPictureAwaited => AwaitedPictures.Count > 0;

    public static T? Load<T>(string path) where T : EngineObject
    {
        if (TryLoad(path, typeof(T), out var found))
            return (T)found;
        Report(new("", 0, $"no {typeof(T).Name} \"{path}\"{Nearest.Hint(path, PathsOf(typeof(T)))}"));
        return null;
    }

    /// <summary>The root of a template. Copy it to put it into the scene.</summary>
    public static SceneObject? Template(string path) => Get(path) as SceneObject;

    /// <summary>A new copy of a template for the element that uses it, and that may fill its parameters.</summary>
    internal static SceneObject? CopyTemplate(string path, XElement user, out string[] parameters)
    {
        path = Normalize(path);
        parameters = ParametersOf(path);
        if (!Array.Exists(parameters, p => user.Attribute(p) != null))
            return Template(path) is { } template ? Copier.CopyTemplate(template) : null;
        // Nobody else wants the same copy again: the file is read only for this one.
        if (!_filling.Add(path) || ReadRoot(path) is not { } root)
            return null;
        try
        {
            TemplateParameters.Fill(root, user);
            return TemplateReader.Read(root, new(path) { User = user });
        }
        finally
        {
            _filling.Remove(path);
        }
    }

    static string[] ParametersOf(string path)
    {
        if (_parameters.TryGetValue(path, out var names))
            return names;
        if (ReadRoot(path) is not { } root)
            return [];
        _unread[path] = root;
        names = TemplateParameters.NamesOf(root);
        _parameters[path] = names;
        return names;
    }

    /// <summary>Loads an asset like <see cref="Load"/>, but is silent when there is none.</summary>
    public static T? Find<T>(string path) where T : EngineObject => TryLoad(path, typeof(T), out var found) ? (T)found : null;

    public static bool Exists(string path) => Files.ContainsKey(Normalize(path));

    /// <summary>Loads an asset without stalling the frame in which it is asked for.</summary>
    public static AssetHandle<T> LoadAsync<T>(string address) where T : EngineObject => new(address);

    internal static void Claim(string path)
    {
        path = Normalize(path);
        _claims[path] = _claims.GetValueOrDefault(path) + 1;
    }

    internal static void Unclaim(string path)
    {
        path = Normalize(path);
        if (_claims.TryGetValue(path, out var count) && count > 0)   // none is left after Forget
            _claims[path] = count - 1;
    }

    /// <summary>
    /// Lets go of the templates whose handles are all released. Call it when much has changed: who wants one again has to wait until it
    /// is read.
    /// </summary>
    public static void DropUnclaimed()
    {
        foreach (var (path, count) in _claims)
        {
            if (count > 0)
                continue;
            _claims.Remove(path);
            if (_loaded.GetValueOrDefault(path) is SceneObject && !HasParts(path))
                _loaded.Remove(path);
        }
    }

    static bool HasParts(string path) => _parts.Keys.Any(part => part.StartsWith(path + "#", StringComparison.OrdinalIgnoreCase));

    internal static bool TryLoad(string path, Type type, [NotNullWhen(true)] out EngineObject? found)
    {
        found = type == typeof(Sprite) ? SpriteLibrary.TryFind(path, out _) : Get(path) switch
        {
            SceneObject o when typeof(Component).IsAssignableFrom(type) => o.Get(type),
            EngineObject o when type.IsInstanceOfType(o) => o,
            _ => null,
        };
        return found != null;
    }

    /// <summary>The paths at which an asset of a type can be.</summary>
    internal static IEnumerable<string> PathsOf(Type type) =>
        type == typeof(Sprite) ? SpriteLibrary.PathsIn() : Files.Keys.Concat(_parts.Keys);

    /// <summary>Makes an asset that is written inside another one known by its name there. False when the name is taken.</summary>
    internal static bool AddPart(string path, Asset part) => _parts.TryAdd(path, part);

    /// <summary>The paths of all XML assets below a folder.</summary>
    public static IEnumerable<string> PathsIn(string folder)
    {
        var start = Normalize(folder).TrimEnd('/') + "/";
        return Files.Keys.Where(p => p.StartsWith(start, StringComparison.OrdinalIgnoreCase));
    }

    static Dictionary<string, string> Files => _files ??= DataFolders.ContentFiles("", ".xml");

    static string Normalize(string path) => path.Replace('\\', '/');

    static object? Get(string path)
    {
        path = Normalize(path);
        var hash = path.IndexOf('#');
        if (hash > 0)
        {
            Get(path[..hash]);
            return _parts.GetValueOrDefault(path);
        }
        if (_loaded.TryGetValue(path, out var known))
            return known;
        if (!Files.TryGetValue(path, out var file))
            return null;
        _loaded[path] = null;   // a template that uses itself finds nothing instead of going on for ever
        if (!_unread.Remove(path, out var root))
            root = ReadXml(file);
        if (root == null)
            return null;
        _parameters[path] = TemplateParameters.NamesOf(root);
        try
        {
            var asset = Read(path, root);
            _loaded[path] = asset;
            ReadAhead.Note(path);
            return asset;
        }
        catch (Exception e)
        {
            // A class that cannot cope with what it was given must not end the game.
            Report(ContentProblem.At(root, $"it cannot be read: {e.Message}"));
            Log.Exception(e);
            _loaded[path] = null;
            return null;
        }
    }

    static object? Read(string path, XElement root)
    {
        var reader = new ContentReader(path);
        if (TemplateReader.IsTemplate(root))
        {
            TemplateParameters.Fill(root, null);
            return TemplateReader.Read(root, reader);
        }
        var name = root.Name.LocalName;
        Asset asset;
        if (_readers.TryGetValue(name, out var read))
            asset = read(root, reader);
        else if (ContentTypes.Find(name, typeof(Asset)) is { } type)
        {
            asset = (Asset)Activator.CreateInstance(type, true)!;
            _loaded[path] = asset;   // assets may refer to each other in a circle
            foreach (var element in Inheritance.LineOf(root))
                reader.Fill(asset, element, null, "like");
        }
        else
        {
            reader.Report(root, $"no asset class \"{name}\"{ContentTypes.Hint(name, typeof(Asset))}");
            return null;
        }
        if (asset.Name == "")
            asset.Name = path[(path.LastIndexOf('/') + 1)..];
        reader.ResolveReferences();
        asset.OnLoad();
        return asset;
    }

    /// <summary>What a file says, without making anything of it.</summary>
    internal static XElement? ReadRoot(string path) => Files.TryGetValue(Normalize(path), out var file) ? ReadXml(file) : null;

    static XElement? ReadXml(string file)
    {
        try
        {
            // Read at once: left to itself, the reader asks for a few lines at a time.
            using var text = new MemoryStream(File.ReadAllBytes(file));
            using var reader = XmlReader.Create(text, _xmlSettings, file);
            return XDocument.Load(reader, LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root;
        }
        catch (Exception e) when (e is XmlException or IOException or UnauthorizedAccessException)
        {
            Report(new(ContentProblem.RelativeName(file), (e as XmlException)?.LineNumber ?? 0, e.Message));
            return null;
        }
    }

    /// <summary>A named set of attributes for a component, from the files in "styles".</summary>
    internal static XElement? Style(string name, string component) =>
        Styles.GetValueOrDefault($"{component}.{name}") ?? Styles.GetValueOrDefault($"*.{name}");

    internal static IEnumerable<string> StyleNames => Styles.Keys.Select(k => k[(k.IndexOf('.') + 1)..]);

    static Dictionary<string, XElement> Styles => _styles ??= ReadStyles();

    static Dictionary<string, XElement> ReadStyles()
    {
        var styles = new Dictionary<string, XElement>(StringComparer.OrdinalIgnoreCase);
        foreach (var path in PathsIn("styles"))
        {
            if (ReadXml(Files[path]) is not { } root)
                continue;
            foreach (var style in root.Elements())
            {
                if (style.Attribute("name") is not { } name)
                    Report(ContentProblem.At(style, "a style needs a name"));
                else if (!styles.TryAdd($"{style.Name.LocalName}.{name.Value}", style))
                    Report(ContentProblem.At(name, $"there is another {style.Name.LocalName} style \"{name.Value}\""));
            }
        }
        return styles;
    }

    /// <summary>Reports a mistake that shows only while all content is checked, with the place where it was written.</summary>
    public static void Report(object part, string text) => Report(ContentCheck.PlaceOf(part) with { Text = text });

    internal static void Report(ContentProblem problem)
    {
        Log.Error(problem.ToString());
        ProblemFound?.Invoke(problem);
    }

    /// <summary>Reads every asset anew and asks its parts to check what they name. Returns all that is wrong.</summary>
    public static List<ContentProblem> CheckAll()
    {
        Forget();
        return ContentCheck.Run(ReadAll());
    }

    static IEnumerable<(string File, object? Asset)> ReadAll()
    {
        _ = Styles;
        foreach (var path in Files.Keys.Where(p => !p.StartsWith("styles/", StringComparison.OrdinalIgnoreCase)).Order().ToList())
            yield return (Files[path], Get(path));
    }

    /// <summary>Looks for files anew, for there are more of them now. What was read stays.</summary>
    internal static void ListAnew() => _files = null;

    /// <summary>Drops all that was read; the next access reads the files again.</summary>
    public static void Forget()
    {
        foreach (var asset in _loaded.Values.OfType<Asset>().Concat(_parts.Values))
            asset.OnUnload();
        _loaded.Clear();
        _parts.Clear();
        _parameters.Clear();
        _unread.Clear();
        _claims.Clear();
        AwaitedPictures.Clear();
        _files = null;
        _styles = null;
    }
}
