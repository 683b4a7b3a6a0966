using Engine;

namespace Game.World;

/// <summary>Knows the layers of lit things. No other camera may see these, or it would draw lit things in the dark once more.</summary>
public static class HighlightLayers
{
    static readonly int _ui = Layers.Named("UI HighlightLayer");
    static readonly int _usualWorld = Layers.Named("HighlightLayer");
    static int _world = _usualWorld;

    static HighlightLayers() => GameLoop.OnReset(static () => _world = _usualWorld);

    /// <summary>The layer for things of the interface or of the room. -1 for <see cref="HighlightKind.Auto"/>.</summary>
    public static int GetLayer(HighlightKind kind) => kind switch
    {
        HighlightKind.UI => _ui,
        HighlightKind.World => _world,
        _ => -1,
    };

    internal static void SetWorld(int layer) => _world = layer;

    internal static bool IsLit(int layer) => layer == _ui || layer == _world;
}
