using Engine;
using Game.Equipment;
using Game.Tests.Equipment;

namespace Game.Tests.World;

/// <summary>The ways of each restaurant lead to everything that stands there in the end.</summary>
public abstract class RoomWaysTests(int restaurant) : CafeTest(restaurant)
{
    [Fact]
    public void The_waiter_reaches_all_equipment_and_stands_as_deep_as_the_floor_is_there()
    {
        Open(level: int.MaxValue);
        var (ways, start) = (NavigationGraph.Current!, Waiter.Transform.Position);
        var lost = new List<string>();
        foreach (var placement in Room.Placements)
        {
            if (placement is not IPlacement target || placement.CurrentLevel < 0)
                continue;
            var goal = target.GetAgentCoordinates().Position;
            var (path, step) = (ways.FindPath(start, goal), ways.Project(goal) - goal);
            if (path.HasError)
                lost.Add($"{placement.Name}: {path.Error}");
            else if (new Vector2(step.X, step.Y).Length() > 0.15f || Math.Abs(path.Points[^1].Z - goal.Y) > 0.15f)
                lost.Add($"{placement.Name} at {goal:0.##}: the ways come only to {ways.Project(goal):0.##}");
        }
        Assert.Empty(lost);
    }

    public sealed class WaffleCafe() : RoomWaysTests(1);

    public sealed class NightCity() : RoomWaysTests(2);

    public sealed class Pizzeria() : RoomWaysTests(3);

    public sealed class Bakery() : RoomWaysTests(4);

    public sealed class Asian() : RoomWaysTests(5);

    public sealed class WinterResort() : RoomWaysTests(6);

    public sealed class Tropical() : RoomWaysTests(7);
}
