using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>Numbers that replace those which content gives to equipment, dishes and upgrades.</summary>
public sealed class EquipmentPatchPacket
{
    /// <summary>The numbers of each restaurant, beginning with restaurant 1.</summary>
    public RestaurantEquipmentPatchPacket[]? restaurants;
}

public sealed class RestaurantEquipmentPatchPacket
{
    public int restaurantId;
    public EquipmentItemPatchPacket[]? items;
}

public sealed class EquipmentItemPatchPacket
{
    public string? description;

    /// <summary>The names of the equipment or the items that get these numbers.</summary>
    public string[]? targets;

    [JsonProperty(ItemConverterType = typeof(IntEnumConverter))]
    public EquipmentParameter[]? parameters;
    public EquipmentItemLevelPatchPacket[]? levels;
}

public sealed class EquipmentItemLevelPatchPacket
{
    public long upgradeCoins;
    public long soft;

    /// <summary>How long the delivery takes, in seconds.</summary>
    public int delivery;

    /// <summary>The first level of the restaurant in which this upgrade can be bought.</summary>
    public int levelLock;
    public int recommendedLevel;

    /// <summary>The values, in the order of <see cref="EquipmentItemPatchPacket.parameters"/>.</summary>
    public double[]? parameterValue;
}
