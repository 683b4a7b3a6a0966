using Engine;

namespace Game.World;

/// <summary>Says how a restaurant looks on the planet, and the sky above it.</summary>
[Authored]
public sealed class MiniatureConfig
{
    [Authored] MiniatureOptions _options;
    [Authored] AssetReference<SceneObject> _viewRef;
    [Authored] Color _baseColor = Color.White;
    [Authored] Color[] _skyGradient = [];

    public MiniatureOptions Options => _options;

    public AssetReference<SceneObject> ViewRef => _viewRef;

    public Color BaseColor => _baseColor;

    /// <summary>The colours of the sky, from the top down.</summary>
    public IReadOnlyList<Color> SkyGradient => _skyGradient;
}

[Flags]
public enum MiniatureOptions
{
    None = 0,
    Moon = 1,
    DawnRays = 2,
    DayRays = 4,
}
