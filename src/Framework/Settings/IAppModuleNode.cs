using Engine;

namespace Varnholt.AppModules;

/// <summary>One entry of the tree in which developers find all settings of the application.</summary>
public interface IAppModuleNode
{
    /// <summary>The number of a picture, 0 for none.</summary>
    int EditorIcon { get; }

    string NodeName { get; }

    IReadOnlyList<IAppModuleNode?>? SubNodes { get; }

    /// <summary>Folders of assets that belong to the entry.</summary>
    IReadOnlyList<AssetNode>? SubAssetNodes { get; }

    /// <summary>The file behind the entry, if it has one of its own.</summary>
    string? EditorAssetPath { get; }

    /// <summary>What the entry edits.</summary>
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

/// <summary>A folder that holds assets of one type.</summary>
public sealed record AssetNode(string NodeName, string AssetFolderPath, Type AssetType, bool IncludeSubDirectories, bool FlattenSubDirectories);
