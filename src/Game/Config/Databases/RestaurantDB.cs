using System.Linq;
using Game.Models;
using Game.World;

namespace Game.Config;

/// <summary>The restaurants in the order in which they are played.</summary>
public sealed class RestaurantDB : ScriptableDatabase<RestaurantConfig>
{
    /// <summary>The restaurant of a number, counted from 1. Null beyond the last one.</summary>
    public RestaurantConfig? GetRestaurant(int number) => number >= 1 && number <= DB.Count ? DB[number - 1] : null;

    public RestaurantConfig? GetRestaurant(LevelId level) => GetRestaurant(level.Restaurant);

    /// <summary>The keys of the content that the restaurants up to a number need: their rooms, and their pictures in the menu.</summary>
    public IEnumerable<string> GetContentKeys(int lastRestaurant) => DB.Take(lastRestaurant)
        .SelectMany(static config => new[] { config.TemplateKey, config.Preview.Address, config.Miniature.ViewRef.Address })
        .Where(static key => !string.IsNullOrEmpty(key));
}
