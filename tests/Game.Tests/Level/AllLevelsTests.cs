using Engine;
using Game.Background;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Startup;
using Game.World;
using SVCore;

namespace Game.Tests.Level;

/// <summary>Every level that the game brings along, inside the whole game.</summary>
public sealed class AllLevelsTests : GameTest
{
    [Fact]
    public void They_can_all_begin()
    {
        GameProgram.StartWithoutLessons();
        GameLoop.Play(1);
        var restaurants = Assets.Load<RestaurantDB>("databases/restaurants")!;
        var context = CoreHub.ContextManager.Get<GameSessionContext>();
        context.Initialize();
        var room = new SceneObject("Room").Add<RestaurantView>();
        var levels = AppServicesHost.GameConfig.Value!.GameProfile.LevelsJDB;
        Assert.NotEmpty(levels.DB);
        foreach (var level in levels.DB)
        {
            if (restaurants.GetRestaurant(level.Number) is not { } restaurant)
                continue;
            context.StartSession(level, restaurant, room);
            context.SetState(SessionState.Play);
            for (var i = 0; i < 10; i++)
                context.FixedTick();
            Assert.Equal(level.Duration, context.EstimatedTimeInSec);
            var guests = context.Clients!.Sequence.Nodes;
            Assert.Equal(level.SequenceConfig.Data.Count, guests.Count);
            foreach (var guest in guests)
                Assert.IsType<LeaveWishStep>(restaurant.WishListBuilder.BuildWishList(guest, level.Number, restaurant, context.Session!.Formulas)[^1]);
            foreach (var item in restaurant.ItemsDB)
                Assert.True(context.TryGetMachine(item.Code, out _), $"{restaurant.Id}: nobody makes {item.Code}");
        }
        context.StopSession();
        Assert.Empty(Errors);
        Assert.DoesNotContain(Logged, static line => line.StartsWith("Level "));   // the way in which bad levels are reported
    }
}
