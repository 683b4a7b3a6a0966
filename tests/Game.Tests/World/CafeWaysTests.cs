using System.Linq;
using Engine;

namespace Game.Tests;

/// <summary>The ways of the café fit its furniture, at every level of equipment.</summary>
public sealed class CafeWaysTests : IDisposable
{
    readonly SceneObject _world;
    readonly NavigationGraph _ways = Assets.Load<NavigationGraph>("worlds/cafe-ways")!;

    public CafeWaysTests()
    {
        GameLoop.Reset();
        _world = Assets.Template("worlds/cafe")!.Copy();
    }

    public void Dispose() => GameLoop.Reset();

    Vector3 Door => _world.Find("ClientsSpawnPoint")!.Transform.Position;

    /// <summary>Whatever people walk to, at a place that shows a template.</summary>
    IEnumerable<Vector3> GoalsOf(string placement, string template)
    {
        var equipment = Assets.Template($"templates/cafe/{template}")!.Copy(_world.Find($"Placements/{placement}")!.Transform);
        equipment.Transform.LocalPosition = default;
        foreach (var path in (string[])["WaiterPoint", "LineStart", "Parts/WaiterPoint", "Parts/CleaningPoint", "Seat1/Target", "Seat2/Target"])
            if (equipment.Find(path) is { } goal)
                yield return goal.Transform.Position;
    }

    [Theory]
    [InlineData("Reception", "reception"), InlineData("CleanerStorage", "cleaner-storage")]
    [InlineData("CoffeeMachine", "coffee-machine"), InlineData("WaffleMachine", "waffle-machine")]
    [InlineData("TableDouble1", "table-double"), InlineData("TableDouble2", "table-double")]
    [InlineData("TableSingle1", "table-single"), InlineData("TableSingle2", "table-single")]
    public void People_reach_all_equipment_of_every_level_and_stand_as_deep_as_the_floor_is_there(string placement, string template)
    {
        for (var level = 1; level <= 3; level++)
        {
            foreach (var goal in GoalsOf(placement, $"{template}-{level}"))
            {
                var path = _ways.FindPath(Door, goal);
                Assert.False(path.HasError, path.Error);
                var (end, step) = (path.Points[^1], _ways.Project(goal) - goal);
                Assert.True(new Vector2(step.X, step.Y).Length() < 0.15f, $"{template}-{level}: {goal:0.##} is off the ways");
                Assert.Equal(end.Y, end.Z, 0.15f);
            }
        }
    }

    [Fact]
    public void No_way_leads_through_furniture()
    {
        foreach (var block in _world.Find("Floor")!.GetAllInChildren<BoxCollider>().Where(b => b.SceneObject.Name.EndsWith("Block")))
        {
            var bounds = block.Bounds;
            foreach (var (a, b) in _ways.Links)
                for (var i = 0; i <= 40; i++)
                {
                    var at = Vector3.Lerp(_ways.Points[a], _ways.Points[b], i / 40f);
                    Assert.False(bounds.Contains(new(at.X, at.Y)), $"the way from {_ways.Points[a]:0.##} to {_ways.Points[b]:0.##} crosses {block.SceneObject.Name}");
                }
        }
    }
}
