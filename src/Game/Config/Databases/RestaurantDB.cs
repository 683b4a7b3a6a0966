using Engine;
using Game.Models;
using Game.World;

namespace Game.Config;

/// <summary>The restaurants in the order in which they are played.</summary>
public sealed class RestaurantDB : ScriptableDatabase<RestaurantConfig>
{
    /// <summary>Counted from 1; none beyond the last.</summary>
    public RestaurantConfig? GetRestaurant(int number) => number >= 1 && number <= DB.Count ? DB[number - 1] : null;

    public RestaurantConfig? GetRestaurant(LevelId level) => GetRestaurant(level.Restaurant);
}
