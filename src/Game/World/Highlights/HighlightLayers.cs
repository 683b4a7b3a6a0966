using Engine;

namespace Game.World;

/// <summary>The layers of lit things. No other camera may see them, or it would draw them in the dark once more.</summary>
public static class HighlightLayers
{
    static readonly int _ui = Layers.Named("UI HighlightLayer"), _usualWorld = Layers.Named("HighlightLayer");
    static int _world = _usualWorld;

    static HighlightLayers() => GameLoop.OnReset(static () => _world = _usualWorld);

    /// <summary>-1 for what is no layer of its own.</summary>
    public static int GetLayer(HighlightKind kind) => kind switch
    {
        HighlightKind.UI => _ui,
        HighlightKind.World => _world,
        _ => -1,
    };

    internal static void SetWorld(int layer) => _world = layer;

    internal static bool IsLit(int layer) => layer == _ui || layer == _world;
}
