using Engine;

namespace Game.World;

/// <summary>Makes the clouds that hide equipment while it is exchanged, and whoever works in them, as large as the equipment.</summary>
public sealed class UpgradeEffectHelper : Behaviour
{
    const float BackCloudsPerUnit = 12;    // a second, on each square unit
    const float FrontCloudsPerUnit = 17;   // a second, on each square unit
    const float CloudArea = 0.5f;          // the side of the area in which clouds appear, as a part of the equipment's
    const float BitsRadius = 0.25f;        // as a part of the equipment's shorter side
    const float HammerPlace = 0.25f;       // from the middle, as a part of the equipment's width
    const float NearestHammer = 0.25f;     // units from the middle
    const float BrushSpeed = 1.15f;        // how much faster than in the template, for each unit of width
    const float SlowestBrush = 2;          // how much faster than in the template, at least
    const float FastestBrush = 4.7f;       // how much faster than in the template, at most

    /// <summary>The size of the equipment, in units.</summary>
    public Vector2 Size = Vector2.One;

    /// <summary>The brushes that sweep to and fro over the whole width.</summary>
    public ParticleSystem[] Brushes = [];

    public ParticleSystem BackClouds = null!;
    public ParticleSystem FrontClouds = null!;
    public ParticleSystem CloudBits = null!;
    public SceneObject LeftHammer = null!;
    public SceneObject RightHammer = null!;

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

    void Fill(ParticleSystem clouds, float perUnit)
    {
        clouds.Shape.Scale = new(Size * CloudArea, 0);
        clouds.Emission.RateMultiplier = Size.X * Size.Y * perUnit;
    }
}
