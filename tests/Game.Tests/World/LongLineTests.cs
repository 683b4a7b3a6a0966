using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.World;

/// <summary>The line before a desk, when as many guests wait as ever come at once.</summary>
public sealed class LongLineTests : GameTest
{
    const int Guests = 9;
    const float Tightest = 0.7f, Gap = 0.2f;      // as the line of a station has them
    const float Side = 7.3f, Bottom = -4.1f;      // what is seen of a guest who stands there on a screen of 4:3, and above the boosts

    static ReceptionViewPlacement Open(int restaurant)
    {
        var config = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(restaurant)!;
        var room = Assets.Template(config.TemplateKey)!.Copy().Get<RestaurantView>()!;
        NavigationGraph.Current = Assets.Load<NavigationGraph>(config.TemplateKey + "-ways");
        var desk = room.Placements.OfType<ReceptionViewPlacement>().First(static desk => desk.IsCheckIn);
        desk.SetLevel(0, out _);
        desk.LoadViewAsync((IViewSource)config.EquipmentDB.Get(desk.Code)!).Forget();
        GameLoop.Play(1.6);
        return desk;
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6)]
    public void Everybody_in_a_long_line_can_be_seen_and_stands_on_a_way(int restaurant)
    {
        var desk = Open(restaurant);
        var step = (Assets.Template("templates/people/guest")!.Get<ClientView>()!.Size + Gap) * Tightest;
        var lost = new List<string>();
        for (var i = 0; i < Guests; i++)
        {
            var place = desk.GetLineCoordinates(i * step).Position;
            var offTheWay = (NavigationGraph.Current!.Project(place) - place).AsVector2().Length();
            if (Math.Abs(place.X) > Side + 0.01f || place.Y < Bottom || offTheWay > 0.15f || Math.Abs(place.Z - place.Y) > 0.15f)
                lost.Add($"guest {i + 1} at {place:0.##}, {offTheWay:0.##} off the ways");
        }
        Assert.Empty(lost);
    }

    [Fact]
    public void A_line_turns_at_its_corners_and_everybody_looks_at_whoever_stands_ahead()
    {
        var desk = Open(1);
        var start = desk.GetLineCoordinates(0).Position;
        Vector2 At(float x, float y) => start.AsVector2() + new Vector2(x, y);
        desk.LineCorners = [At(-2, 0), At(-2, -1), At(0, -1)];
        foreach (var (distance, x, y, side) in (ReadOnlySpan<(float, float, float, FacingSide)>)
            [(0, 0, 0, FacingSide.Right), (1.5f, -1.5f, 0, FacingSide.Right), (2.5f, -2, -0.5f, FacingSide.Right), (4.5f, -0.5f, -1, FacingSide.Left), (6, 1, -1, FacingSide.Left)])
        {
            var place = desk.GetLineCoordinates(distance);
            Assert.True(Vector2.Distance(At(x, y), place.Position.AsVector2()) < 0.001f, $"{place.Position} at {distance}");
            Assert.Equal(y, place.Position.Z - start.Z, 0.001f);
            Assert.Equal(side, place.Side);
        }
    }
}
