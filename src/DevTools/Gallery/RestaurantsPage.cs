using System.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.World;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Restaurants as the game opens them, with all that a player has there in the end.</summary>
static class RestaurantsPage
{
    [DrawnAs("restaurant/1")]
    static void ShowCafe() => Open(1);

    [DrawnAs("restaurant/2")]
    static void ShowNightCity() => Open(2);

    [DrawnAs("restaurant/3")]
    static void ShowPizzeria() => Open(3);

    [DrawnAs("restaurant/4")]
    static void ShowBakery() => Open(4);

    [DrawnAs("restaurant/5")]
    static void ShowAsian() => Open(5);

    [DrawnAs("restaurant/6")]
    static void ShowWinterResort() => Open(6);

    [DrawnAs("restaurant/7")]
    static void ShowTropical() => Open(7);

    /// <summary>Gives all equipment its next level after a second, and then every four seconds: "restaurant/upgrade#2".</summary>
    [DrawnAs("restaurant/upgrade")]
    static void Upgrade(string number) => UpgradeAsync(int.TryParse(number, out var restaurant) ? restaurant : 1).Forget();

    static async Task UpgradeAsync(int number)
    {
        var (restaurant, room, loader) = Open(number);
        var equipment = restaurant.EquipmentDB.OfType<IMultiLevelConfig>().ToArray();
        await Wait.Seconds(1);
        for (var level = 1; level < equipment.Max(static e => e.LevelsCount); level++)
        {
            foreach (var one in equipment)
                one.SetActiveLevel(level);
            loader.RefreshPlacementsAsync(room, restaurant.EquipmentDB, int.MaxValue, PlacementState.All, waitForIntro: false).Forget();
            await Wait.Seconds(4);
        }
    }

    [DrawnAs("place/stall")]
    static void ShowStall() => Open(1, "databases/places");

    [DrawnAs("place/everything")]
    static void ShowEverything() => Open(2, "databases/places");

    static (RestaurantConfig Restaurant, RestaurantView Room, PlacementLoader Loader) Open(
        int number, string database = "databases/restaurants")
    {
        new SceneObject("Core").Add<CoreBehaviour>().Enabled = false;   // it is only there for its clocks
        var restaurant = Assets.Load<RestaurantDB>(database)!.GetRestaurant(number)!;
        var room = Assets.Template(restaurant.TemplateKey)!.Copy().Get<RestaurantView>()!;
        room.Initialize();
        var loader = new PlacementLoader();
        loader.RefreshPlacementsAsync(room, restaurant.EquipmentDB, int.MaxValue, PlacementState.All, waitForIntro: false).Forget();
        return (restaurant, room, loader);
    }
}
