using Engine;

namespace Varnholt.AppModules;

/// <summary>An entry of the tree in which developers find all settings of the application.</summary>
public interface IAppModuleNode
{
    /// <summary>The number of the entry's picture; 0 for none.</summary>
    int EditorIcon { get; }

    string NodeName { get; }

    IReadOnlyList<IAppModuleNode?>? SubNodes { get; }

    /// <summary>Folders of assets that belong to the entry.</summary>
    IReadOnlyList<AssetNode>? SubAssetNodes { get; }

    /// <summary>The file of the entry; null when it has none of its own.</summary>
    string? EditorAssetPath { get; }

    /// <summary>The settings that the entry shows.</summary>
    EngineObject? Asset { get; }
}

/// <summary>An entry that is no asset.</summary>
public abstract class SimpleModuleNode : IAppModuleNode
{
    public virtual int EditorIcon => 0;
    public abstract string NodeName { get; }
    public virtual IReadOnlyList<IAppModuleNode?>? SubNodes => null;
    public virtual IReadOnlyList<AssetNode>? SubAssetNodes => null;
    public virtual string? EditorAssetPath => null;
    public virtual EngineObject? Asset => null;
}

/// <summary>A folder with assets of one type.</summary>
public sealed record AssetNode(
    string NodeName, string AssetFolderPath, Type AssetType, bool IncludeSubDirectories, bool FlattenSubDirectories);
