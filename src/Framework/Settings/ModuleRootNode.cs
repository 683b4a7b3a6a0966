using Engine;

namespace Varnholt.AppModules;

/// <summary>
/// Settings in a file of their own, which has the name of their class. They are the roots of the tree that <see cref="IAppModuleNode"/>
/// describes; the game itself only reads their values.
/// </summary>
public abstract class ModuleRootNode : Asset, IAppModuleNode
{
    /// <summary>The folder of the settings within the content.</summary>
    public const string ResourceDir = "Settings";

    static readonly string[] _trimPostfixes = ["settings", "Settings"];
    static readonly List<IAppModuleNode> _rootNodes = [];

    static ModuleRootNode() => GameLoop.OnReset(static () =>
    {
        _rootNodes.Clear();
        OnNodesChanged = static () => { };
    });

    /// <summary>Called whenever settings were registered or unregistered.</summary>
    public static Action OnNodesChanged { get; set; } = static () => { };

    /// <summary>All registered settings, in the order of their names.</summary>
    public static IReadOnlyList<IAppModuleNode> RootNodes => _rootNodes;

    public virtual int EditorIcon => 0;
    public virtual string NodeName => TrimNodeName(GetType().Name);
    public virtual IReadOnlyList<IAppModuleNode?>? SubNodes => null;
    public virtual IReadOnlyList<AssetNode>? SubAssetNodes => null;
    public string EditorAssetPath => GetEditorAssetPath(ResourceDir, GetType());
    EngineObject IAppModuleNode.Asset => this;

    public static void Register(IAppModuleNode node)
    {
        if (!_rootNodes.Contains(node))
            _rootNodes.Add(node);
        _rootNodes.Sort(static (a, b) => StringComparer.InvariantCulture.Compare(a.NodeName, b.NodeName));
        OnNodesChanged();
    }

    public static void Unregister(IAppModuleNode node)
    {
        _rootNodes.Remove(node);
        OnNodesChanged();
    }

    /// <summary>Removes settings that were destroyed, without telling anybody.</summary>
    public static void Cleanup() => _rootNodes.RemoveAll(static n => !Alive.Check(n));

    /// <summary>The address of the settings of a type.</summary>
    public static string GetResourcePath(string directory, Type type) => $"{directory}/{type.Name}";

    /// <summary>The folder of the settings in the repository. All folders of the content are written in small letters.</summary>
    public static string GetEditorAssetDir(string directory) => "content/" + directory.ToLowerInvariant();

    public static string GetEditorAssetPath(string directory, Type type) => $"{GetEditorAssetDir(directory)}/{type.Name}.xml";

    /// <summary>The name of a type without its namespace and without "Settings".</summary>
    public static string TrimNodeName(string name)
    {
        var dot = name.LastIndexOf('.');
        if (dot > 0)
            name = name[(dot + 1)..];
        foreach (var postfix in _trimPostfixes)
            if (name.EndsWith(postfix, StringComparison.Ordinal))
                return name[..^postfix.Length];
        return name;
    }
}
