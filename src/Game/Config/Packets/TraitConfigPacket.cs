
namespace Game.Config;

/// <summary>A kind of guest, with what it orders in each restaurant.</summary>
public sealed class TraitConfigPacket
{
    public string? name;
    public RangeInt? ordersCount;

    /// <summary>Seconds from sitting down to the first order.</summary>
    public RangeInt? tableDelay;

    /// <summary>Seconds between two orders.</summary>
    public RangeInt? ordersPeriod;
    public ClientViewType view1, view2;
    public TraitRestaurantConfigPacket[]? restaurants;
}

public sealed class TraitRestaurantConfigPacket
{
    /// <summary>The number of the restaurant, counted from 1.</summary>
    public int restaurant;
    public TraitOrderConfig[]? orders;
}

public sealed class TraitOrderConfig
{
    public ItemCode code1, code2;
    public int priority;
    public int weight;
}
