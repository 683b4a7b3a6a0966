using Game.Models;
using Game.World;

namespace Game.Config;

/// <summary>The restaurants in the order in which they are played.</summary>
public sealed class RestaurantDB : ScriptableDatabase<RestaurantConfig>
{
    /// <summary>The restaurant of a number, counted from 1. Null beyond the last one.</summary>
    public RestaurantConfig? GetRestaurant(int number) => number >= 1 && number <= DB.Count ? DB[number - 1] : null;

    public RestaurantConfig? GetRestaurant(LevelId level) => GetRestaurant(level.Restaurant);
}
