using Engine;

namespace Game.World;

/// <summary>Makes the clouds of a finished upgrade as large as what was upgraded.</summary>
public sealed class UpgradeFinalEffectHelper : Behaviour
{
    const int CloudsPerUnit = 50, DropletsPerUnit = 12;
    const float DropletRadius = 0.25f;   // of the longer side

    /// <summary>Units.</summary>
    public Vector2 Size = Vector2.One;

    public ParticleSystem? FrontClouds, Droplets;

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
