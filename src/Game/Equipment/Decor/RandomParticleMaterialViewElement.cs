using Engine;

namespace Game.Equipment;

/// <summary>Lets particles look like one of several pictures.</summary>
public sealed class RandomParticleMaterialViewElement : RandomViewElement
{
    public Sprite[] Materials = [];
    public ParticleSystem? Particles;

    protected override void Apply(int seed)
    {
        if (Particles != null && Pick(Materials, seed) is { } material)
            Particles.Sprite = material;
    }
}
