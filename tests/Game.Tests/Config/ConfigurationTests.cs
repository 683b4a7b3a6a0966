using System.Linq;
using Engine;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.World;
using SVCore;

namespace Game.Tests.Config;

/// <summary>What the build made of the tables, as the game reads it.</summary>
public sealed class ConfigurationTests : GameTest
{
    readonly DatabasesContext _databases;

    public ConfigurationTests()
    {
        GameProgram.StartWithoutLessons();
        GameLoop.Play(1);
        _databases = CoreHub.ContextManager.Get<DatabasesContext>();
    }

    [Fact]
    public void Friends_who_come_together_share_a_trait_whose_looks_belong_together()
    {
        foreach (var level in AppServicesHost.GameConfig.Value!.GameProfile.LevelsJDB.DB)
        {
            var guests = level.SequenceConfig.Data;
            foreach (var (guest, friend) in guests.Zip(guests.Skip(1)))
                Assert.True(!friend.GroupWithPrevious || KindOf(friend) != KindOf(guest) || friend.TraitId == guest.TraitId, $"{level.Number}: {guest.TraitId} brings {friend.TraitId}");
        }

        static string KindOf(ClientSequenceJConfig.ClientSequenceElement guest) => guest.TraitId!.Split('-')[0];   // of "Friend-2"
    }

    [Fact]
    public void Every_level_can_be_played_with_what_its_restaurant_has()
    {
        var config = AppServicesHost.GameConfig.Value!;
        Assert.True(config.IsVersionValid);
        for (var i = 1; i <= config.GameProfile.LevelsJDB.GetLastRestaurant(); i++)
            Assert.True(config.GameProfile.LevelsJDB.GetLevelsInRestaurant(i) > 0, $"restaurant {i} has no levels");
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

    /// <summary>Both come from one table, so the configuration that comes with the game changes nothing until a server sends another one.</summary>
    [Fact]
    public void Restaurants_are_built_with_the_numbers_of_the_configuration()
    {
        for (var i = 0; i < _databases.RestaurantDB.Count; i++)
        {
            var restaurant = _databases.RestaurantDB[i];
            var before = Numbers(restaurant);
            new EquipmentPatchApplier().Apply(restaurant, AppServicesHost.GameConfig.Value!.EquipmentPatchPacket!.restaurants![i]);
            Assert.Equal(before, Numbers(restaurant));
        }
        Assert.Empty(Errors);
    }

    static string Numbers(RestaurantConfig restaurant)
    {
        var levels = restaurant.EquipmentDB.OfType<IMultiLevelConfig>().Concat(restaurant.ItemsDB.OfType<IMultiLevelConfig>())
            .SelectMany(config => Enumerable.Range(0, config.LevelsCount).Select(i => ((EngineObject)config, (object)config.GetLevelConfig(i)!)))
            .Concat(restaurant.EnhancementsDB.SelectMany(upgrade => Enumerable.Range(0, upgrade.TotalEnhancementLevels).Select(i => ((EngineObject)upgrade, (object)upgrade.GetLevel(i)))));
        return string.Join("\n", levels.Select(l => $"{l.Item1.Name}: {string.Join(", ", AuthoredField.Of(l.Item2.GetType()).Where(f => f.Type.IsPrimitive).Select(f => $"{f.Name} {Convert.ToSingle(f.Get(l.Item2))}"))}"));
    }

    [Fact]
    public void Every_prize_can_be_given()
    {
        var season = _databases.BattlepassConfig;
        Assert.Equal((30, 3, 1), (season.Count, season.GetMedalsForAttempt(1), season.GetMedalsForAttempt(99)));
        Assert.Equal("1-9", season.EventInfo!.UnlockedAt.ToString());
        var prizes = season.Levels.SelectMany(l => l.CommonRewards.Concat(l.PremiumRewards)).Concat(season.FinalRewards)
            .Concat(_databases.CollectableEventsConfig.Events.SelectMany(e => e.Tiers).SelectMany(t => t.Rewards)).ToList();
        Assert.True(prizes.Count > 80);
        Assert.All(prizes, prize => Assert.True(prize.Reward?.Icon != null && prize.Resolve().Amount.Value > 0));
        foreach (var currency in Enum.GetValues<CurrencyTypeEnum>())
            Assert.True(_databases.RewardsDB.GetCurrencyReward(currency) != null, $"{currency} has no picture");
    }
}
