using Engine;

namespace Game.World;

/// <summary>Makes the clouds that hide equipment while it is exchanged, and whoever works in them, as large as the equipment.</summary>
public sealed class UpgradeEffectHelper : Behaviour
{
    const float BackCloudsPerUnit = 12, FrontCloudsPerUnit = 17;   // a second, on each square unit
    const float CloudArea = 0.5f, BitsRadius = 0.25f;              // parts of the size
    const float HammerPlace = 0.25f, NearestHammer = 0.25f;
    const float BrushSpeed = 1.15f, SlowestBrush = 2, FastestBrush = 4.7f;

    /// <summary>Units.</summary>
    public Vector2 Size = Vector2.One;

    /// <summary>They sweep to and fro over the whole width.</summary>
    public ParticleSystem[] Brushes = [];
    public ParticleSystem BackClouds = null!, FrontClouds = null!, CloudBits = null!;
    public SceneObject LeftHammer = null!, RightHammer = null!;

    public void Fit(Vector2 size)
    {
        Size = size;
        foreach (var brush in Brushes)
            brush.Life.VelocityXMultiplier = Math.Clamp(size.X * BrushSpeed, SlowestBrush, FastestBrush);
        var side = Math.Max(size.X * HammerPlace, NearestHammer);
        LeftHammer.Transform.LocalPosition = LeftHammer.Transform.LocalPosition with { X = -side };
        RightHammer.Transform.LocalPosition = RightHammer.Transform.LocalPosition with { X = side };
        CloudBits.Shape.Radius = Math.Min(size.X, size.Y) * BitsRadius;
        Fill(BackClouds, BackCloudsPerUnit);
        Fill(FrontClouds, FrontCloudsPerUnit);
    }

    protected override void OnStart() => Fit(Size);

    protected override void OnUpdate()
    {
        if (LeftHammer.ActiveSelf == FrontClouds.IsPlaying)
            return;
        LeftHammer.SetActive(FrontClouds.IsPlaying);
        RightHammer.SetActive(FrontClouds.IsPlaying);
    }

    void Fill(ParticleSystem clouds, float perUnit) =>
        (clouds.Shape.Scale, clouds.Emission.RateMultiplier) = (new(Size * CloudArea, 0), Size.X * Size.Y * perUnit);
}
