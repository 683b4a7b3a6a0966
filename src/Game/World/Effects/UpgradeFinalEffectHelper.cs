using Engine;

namespace Game.World;

/// <summary>Makes the clouds that burst after an upgrade as large as the new equipment.</summary>
public sealed class UpgradeFinalEffectHelper : Behaviour
{
    const int CloudsPerUnit = 50;        // of the longer side
    const int DropletsPerUnit = 12;      // of the longer side
    const float DropletRadius = 0.25f;   // as a part of the longer side

    /// <summary>The size of the equipment, in units.</summary>
    public Vector2 Size = Vector2.One;

    public ParticleSystem? FrontClouds;
    public ParticleSystem? Droplets;

    protected override void OnStart() => Fit(Size);

    public void Fit(Vector2 size)
    {
        Size = size;
        var longer = Math.Max(Size.X, Size.Y);
        if (Droplets != null)
        {
            Droplets.Shape.Radius = longer * DropletRadius;
            BurstOnce(Droplets, longer * DropletsPerUnit);
        }
        if (FrontClouds == null)
            return;
        FrontClouds.Shape.Scale = new(Size, 1);
        BurstOnce(FrontClouds, longer * CloudsPerUnit);
    }

    static void BurstOnce(ParticleSystem system, float count) => system.Emission.Bursts = [new() { Count = (int)count }];
}
