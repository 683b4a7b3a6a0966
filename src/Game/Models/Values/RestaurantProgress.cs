using Newtonsoft.Json;

namespace Game.Models;

/// <summary>How far the player is in one restaurant: the number of the last level that he has won there.</summary>
[JsonObject(MemberSerialization.OptIn)]
[method: JsonConstructor]
public readonly record struct RestaurantProgress([property: JsonProperty("level")] int Level)
{
    public static readonly RestaurantProgress Locked = -1;

    /// <summary>Unlocked, and no level won yet.</summary>
    public static readonly RestaurantProgress Opened = 0;

    /// <summary>True when the restaurant is unlocked.</summary>
    public bool IsValid => Level >= 0;

    public static implicit operator RestaurantProgress(int level) => new(level);
}
