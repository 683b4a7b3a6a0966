using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Progression;

/// <summary>Writes the numbers of the configuration over those of a restaurant's equipment. They hold until the game ends.</summary>
public sealed class EquipmentPatchApplier
{
    static readonly Dictionary<Type, IConfigPatcher> _patchers = new()
    {
        [typeof(EnhancementConfig)] = new EnhancementConfigPatcher(),
        [typeof(OrderableItemConfig)] = new ItemLevelConfigPatcher(),
        [typeof(CleanerItemConfig)] = new CleanerConfigPatcher(),
        [typeof(FuelItemConfig)] = new FuelItemConfigPatcher(),
        [typeof(ReceptionConfig)] = new ReceptionConfigPatcher(),
        [typeof(StallConfig)] = new StallConfigPatcher(),
        [typeof(HeaterConfig)] = new HeaterConfigPatcher(),
        [typeof(TableConfig)] = new TableConfigPatcher(),
        [typeof(ToiletConfig)] = new ToiletConfigPatcher(),
        [typeof(VendingConfig)] = new VendingConfigPatcher(),
        [typeof(BuffetConfig)] = new BuffetConfigPatcher(),
        [typeof(MachineConfig)] = new MachineConfigPatcher(),
    };

    readonly List<IMultiLevelConfig> _targets = [];

    public void Apply(RestaurantConfig restaurant, RestaurantEquipmentPatchPacket patch)
    {
        foreach (var item in patch.items ?? [])
        {
            ResolveTargets(item.targets ?? [], restaurant, _targets);
            if (FindEnhancement(_targets, restaurant.EnhancementsDB) is not { } enhancement)
                continue;
            for (var i = 0; i < item.levels?.Length; i++)
                Apply(item, item.levels[i], i, enhancement);
        }
        _targets.Clear();
    }

    /// <summary>Writes a number into a level. Answers false for things that have no such numbers.</summary>
    public static bool ApplyParameter(object config, int levelIndex, EquipmentParameter parameter, double value)
    {
        if (!_patchers.TryGetValue(config.GetType(), out var patcher))
            return false;
        patcher.Apply(config, levelIndex, parameter, value);
        return true;
    }

    /// <summary>Finds what the configuration calls by name. Unknown names are left out.</summary>
    public static void ResolveTargets(string[] names, RestaurantConfig restaurant, List<IMultiLevelConfig> targets)
    {
        targets.Clear();
        foreach (var name in names)
            if ((FindEquipment(name, restaurant) ?? FindItem(name, restaurant)) is { } target)
                targets.Add(target);
    }

    static IMultiLevelConfig? FindEquipment(string name, RestaurantConfig restaurant)
    {
        if (!Enum.TryParse<EquipmentType>(name, out var type) || !restaurant.EquipmentDB.TryGet(type, out var equipment))
            return null;
        return equipment as IMultiLevelConfig;
    }

    static IMultiLevelConfig? FindItem(string name, RestaurantConfig restaurant)
    {
        if (!Enum.TryParse<ItemCode>(name, out var code) || !restaurant.ItemsDB.TryGet(code, out var item))
            return null;
        return item as IMultiLevelConfig;
    }

    public static EnhancementConfig? FindEnhancement(IReadOnlyList<IMultiLevelConfig> targets, EnhancementsDB enhancements)
    {
        foreach (var target in targets)
            if (enhancements.FindByTarget(target) is { } found)
                return found;
        return null;
    }

    void Apply(EquipmentItemPatchPacket item, EquipmentItemLevelPatchPacket level, int index, EnhancementConfig enhancement)
    {
        for (var i = 0; i < item.parameters?.Length && i < level.parameterValue?.Length; i++)
        {
            foreach (var target in _targets)
                ApplyParameter(target, index, item.parameters[i], level.parameterValue[i]);
            ApplyParameter(enhancement, index, item.parameters[i], level.parameterValue[i]);
        }
        foreach (var target in _targets)
            ApplyParameter(target, index, EquipmentParameter.LevelLock, level.levelLock);
        ApplyParameter(enhancement, index, EquipmentParameter.UpgradePointsPrice, level.upgradeCoins);
        ApplyParameter(enhancement, index, EquipmentParameter.SoftPrice, level.soft);
        ApplyParameter(enhancement, index, EquipmentParameter.DeliveryTime, level.delivery);
        ApplyParameter(enhancement, index, EquipmentParameter.RecommendedLevel, level.recommendedLevel);
    }
}
