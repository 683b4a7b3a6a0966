using Services.Storage;
using SVCore;

namespace Game.Startup;

/// <summary>The root of everything that works in the background as long as the game runs.</summary>
public sealed class GameRootNode : UpdateNode
{
    public StorageNode Storage { get; private set; } = null!;

    protected override void OnConstruct()
    {
        Storage = new(Container, [typeof(GameRootNode).Assembly]);
        AddNode(Storage);
    }
}
