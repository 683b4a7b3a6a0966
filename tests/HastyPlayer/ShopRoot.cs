using Services.Storage;
using SVCore;

namespace HastyPlayer;

/// <summary>A game that consists of its saves.</summary>
public sealed class ShopRoot : UpdateNode
{
    public StorageNode Storage { get; private set; } = null!;

    protected override void OnConstruct()
    {
        Storage = new(Container, [typeof(ShopRoot).Assembly]);
        AddNode(Storage);
    }
}
