using System.Linq;
using Engine;
using Game.Config;
using Game.Startup;
using SVCore;

namespace Game.Tests.Config;

/// <summary>What the build made of the tables, as the game reads it.</summary>
public sealed class ConfigurationTests : GameTest
{
    readonly DatabasesContext _databases;

    public ConfigurationTests()
    {
        GameProgram.Start();
        var loading = AppServicesHost.UpdateConfigAsync();
        do
            GameLoop.Play(0.1);
        while (!loading.IsCompleted);
        loading.GetAwaiter().GetResult();
        _databases = CoreHub.ContextManager.Preload<DatabasesContext>();
        _databases.Initialize();
    }

    [Fact]
    public void Every_level_can_be_played_with_what_its_restaurant_has()
    {
        var config = AppServicesHost.GameConfig.Value!;
        Assert.True(config.IsVersionValid);
        Assert.Equal(42, config.GameProfile.LevelsJDB.GetLevelsInRestaurant(1));
        foreach (var level in config.GameProfile.LevelsJDB.DB)
        {
            var restaurant = _databases.RestaurantDB.GetRestaurant(level.Number)!;
            var traits = config.GameProfile.ClientTraitsByRestaurant[restaurant.Id];
            Assert.NotEmpty(level.SequenceConfig.Data);
            foreach (var guest in level.SequenceConfig.Data)
            {
                var trait = traits.GetById(guest.TraitId);
                Assert.True(trait != null, $"{level.Number}: nobody is a {guest.TraitId}");
                Assert.All(trait.Views, view => Assert.True(_databases.ClientViewsDB.TryGet(view, out _), $"nobody looks like {view}"));
                var served = trait.Orders.Count(order => order.Items.All(code => restaurant.ItemsDB.TryGet(code, out var item)
                    && new OrderValidator().Validate(item, restaurant.EquipmentDB, level.Number)));
                Assert.True(served > 0 || trait.OrdersCount.Y == 0, $"{level.Number}: {trait.Name} cannot be served anything");
            }
        }
        Assert.Empty(Errors);
    }
}
