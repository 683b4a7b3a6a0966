using System.Linq;

namespace Engine.Tests;

public sealed class PhysicsTests : EngineTest
{
    static BoxCollider Box(string name, Vector3 at, Vector2 size, string layer = "Default")
    {
        var o = new SceneObject(name) { Layer = Layers.Named(layer) };
        o.Transform.Position = at;
        var box = o.Add<BoxCollider>();
        box.Size = size;
        return box;
    }

    [Fact]
    public void A_ray_meets_the_nearest_first_and_only_its_layers()
    {
        Box("back", new(0, 0, 5), new(4));
        Box("front", new(0, 0, 1), new(4));
        Box("lower", new(0, -1, 1), new(4));
        Box("other", new(0, 0, 0), new(4), "Ground");
        Box("aside", new(9, 0, 0), new(4));
        Box("off", new(0, 0, 0), new(4)).SceneObject.SetActive(false);

        var hits = new List<RayHit>();
        Physics.Raycast(new(0.5f, 0, -10), Vector3.UnitZ, 100, Layers.Mask("Default"), hits);
        Assert.Equal(["lower", "front", "back"], hits.Select(h => h.Collider.Name));
        Assert.Equal((new Vector3(0.5f, 0, 1), 11f), (hits[0].Point, hits[0].Distance));
        Physics.At(new(0.5f, 0), Physics.AllLayers, hits);
        Assert.Equal("other", hits[0].Collider.Name);
    }

    [Fact]
    public void A_body_tells_what_it_walks_into_and_leaves()
    {
        var area = Box("puddle", new(5, 0, 0), new(2));
        area.Transform.LocalAngles = new(0, 0, 45);
        var walker = new SceneObject("walker").Add<KinematicBody>();
        var feet = walker.SceneObject.Add<CircleCollider>();
        feet.Radius = 0.5f;
        var figure = walker.SceneObject.Add<BoxCollider>();
        (figure.Size, figure.IsOnlyTouched) = (new(6), true);
        var told = new List<string>();
        feet.Entered += o => told.Add($"into {o.Name}");
        feet.Left += o => told.Add($"out of {o.Name}");
        area.Entered += o => told.Add($"{o.Name} came");

        GameLoop.Tick(0.02);
        walker.MoveTo(new(3, 0, 0));   // the corner of the turned box is at 3.59
        GameLoop.Tick(0.02);
        Assert.Empty(told);
        walker.MoveTo(new(3.2f, 0, 0));
        GameLoop.Tick(0.02);
        Assert.Equal(["into puddle", "walker came"], told);
        area.SceneObject.SetActive(false);
        Assert.Equal("out of puddle", told[^1]);
    }

    [Fact]
    public void A_body_is_drawn_between_its_steps()
    {
        var walker = new SceneObject("walker").Add<KinematicBody>();
        GameLoop.Tick(0.02);
        walker.MoveTo(new(1, 0, 0));
        GameLoop.Tick(0.03);   // one step, and half of the next has passed
        Assert.Equal(1, walker.Position.X);
        Assert.Equal(0.5f, walker.Transform.Position.X, 3);
        walker.Transform.Position = new(7, 0, 0);
        Assert.Equal(7, walker.Position.X);
    }
}
