using Engine;

namespace Game.World;

/// <summary>The effects that play once at a place of the room.</summary>
public enum WorldParticleTypeEnum
{
    Sparks = 0,

    /// <summary>Plays over guests whom a boost has frozen.</summary>
    Frost = 1,

    /// <summary>Plays over guests whom a boost has made patient again.</summary>
    Wow = 2,
}

/// <summary>Says what each effect of the room looks like.</summary>
public sealed class WorldParticlesDB : Asset
{
    [Authored] readonly List<WorldParticleData> _particlesData = [];
    readonly Dictionary<WorldParticleTypeEnum, AssetReference<SceneObject>> _particles = [];

    [Authored]
    public sealed class WorldParticleData
    {
        public WorldParticleTypeEnum ParticleType;
        [Authored] public AssetReference<SceneObject> ParticleAsset;
    }

    public void Initialize()
    {
        _particles.Clear();
        foreach (var data in _particlesData)
            _particles.Add(data.ParticleType, data.ParticleAsset);
    }

    public AssetReference<SceneObject>? Get(WorldParticleTypeEnum type) => _particles.TryGetValue(type, out var asset) ? asset : null;
}
