using Engine;
using Game.World;

namespace Game.Tests.Progression;

public sealed class UpgradeEffectTests : GameTest
{
    [Theory]
    [InlineData(1, 1, 2, 0.25f, 0.25f, 12, 17)]
    [InlineData(4, 2, 4.6f, 1, 0.5f, 96, 136)]
    public void What_hides_new_equipment_is_as_large_as_that(float width, float height, float brush, float hammer, float bits, float back, float front)
    {
        var clouds = Assets.Template("templates/fx/upgrade-cloud")!.Copy().Get<UpgradeEffectHelper>()!;
        clouds.Fit(new(width, height));
        GameLoop.Play(0.1);   // its own size does not come back
        Assert.Equal((brush, -hammer, hammer, bits, back, front), (clouds.Brushes[0].Life.VelocityXMultiplier, clouds.LeftHammer.Transform.LocalPosition.X,
            clouds.RightHammer.Transform.LocalPosition.X, clouds.CloudBits.Shape.Radius, clouds.BackClouds.Emission.RateMultiplier, clouds.FrontClouds.Emission.RateMultiplier));
    }

    [Fact]
    public void What_comes_out_of_the_clouds_scatters_them_all()
    {
        var burst = Assets.Template("templates/fx/upgrade-burst")!.Copy().Get<UpgradeFinalEffectHelper>()!;
        burst.Fit(new(2, 1));
        burst.Get<ParticleSystem>()!.Play();
        GameLoop.Play(0.1);
        Assert.Equal((24, 100), (burst.Droplets!.ParticleCount, burst.FrontClouds!.ParticleCount));
    }
}
