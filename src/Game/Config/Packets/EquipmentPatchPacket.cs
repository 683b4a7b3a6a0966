using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>Numbers that take the place of those which equipment, dishes and upgrades were built with.</summary>
public sealed class EquipmentPatchPacket
{
    /// <summary>The n-th entry belongs to restaurant n.</summary>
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

    /// <summary>Names of equipment, or else of items.</summary>
    public string[]? targets;

    [JsonProperty(ItemConverterType = typeof(IntEnumConverter))]
    public EquipmentParameter[]? parameters;
    public EquipmentItemLevelPatchPacket[]? levels;
}

public sealed class EquipmentItemLevelPatchPacket
{
    public long upgradeCoins;
    public long soft;

    /// <summary>In seconds.</summary>
    public int delivery;

    /// <summary>The level of the restaurant from which on there is this one.</summary>
    public int levelLock;
    public int recommendedLevel;

    /// <summary>In the order of the item's parameters.</summary>
    public double[]? parameterValue;
}
