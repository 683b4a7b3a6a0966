using System.Globalization;
using System.Linq;
using Engine;

namespace Game.Tests.World;

/// <summary>Scenery that moves by itself.</summary>
public sealed class SmallLifeTests : GameTest
{
    /// <summary>Every half second through more than one turn. To which side a swing goes first is chance.</summary>
    [Theory]
    [InlineData("Swing", "1 0.5 0 -0.5 -1 -0.5 0 0.5 1 0.5")]
    [InlineData("Loop", "-1 -0.5 0 0.5 -1 -0.5 0 0.5 -1 -0.5")]
    [InlineData("LoopBack", "1 0.5 0 -0.5 1 0.5 0 -0.5 1 0.5")]
    [InlineData("Pendulum", "20 10 0 -10 -20 -10 0 10 20 10")]
    [InlineData("Wheel", "0 -45 -90 -135 180 135 90 45 0 -45")]
    [InlineData("Shake", "0 0 0 10 -10 10 0 0 0 0")]
    [InlineData("Wind", "0 0 0 15 20 5 0 0 0 15")]
    [InlineData("Pulse", "1 1.22 1.38 1.47 1.5 1.47 1.38 1.22 1 1.22")]
    [InlineData("Follower", "1 1.22 1.38 1.47 1.5 1.47 1.38 1.22 1 1.22")]   // in the time of the wheel
    public void A_movement_goes_its_way_and_begins_again(string name, string expected)
    {
        var o = Assets.Template("templates/gallery/small-life")!.Copy().Transform.Find(name)!;
        var (place, angle) = (o.LocalPosition.X, o.LocalAngles.Z);
        GameLoop.Tick(0);
        GameLoop.Tick(0);
        List<float> seen = [];
        for (var i = 0; i < 10; i++)
        {
            seen.Add(name switch { "Swing" or "Loop" or "LoopBack" => o.LocalPosition.X - place, "Pulse" or "Follower" => o.LocalScale.X, _ => MathF.IEEERemainder(o.LocalAngles.Z - angle, 360) });
            GameLoop.Play(0.5, 0.05);
        }
        var side = name is "Swing" or "Pendulum" ? MathF.Sign(seen[0]) : 1;
        Assert.Equal(expected, string.Join(' ', seen.Select(value => (MathF.Round(value * side, 2) + 0f).ToString(CultureInfo.InvariantCulture))));
    }
}
