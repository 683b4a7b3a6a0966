using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Progression;

/// <summary>Writes the numbers of the configuration over those with which a restaurant was built. They hold until the game ends.</summary>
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

    /// <summary>False for whatever has no numbers to write.</summary>
    public static bool ApplyParameter(object config, int levelIndex, EquipmentParameter parameter, double value)
    {
        if (!_patchers.TryGetValue(config.GetType(), out var patcher))
            return false;
        patcher.Apply(config, levelIndex, parameter, value);
        return true;
    }

    /// <summary>A name means equipment if the restaurant has it, or else an item.</summary>
    public static void ResolveTargets(string[] names, RestaurantConfig restaurant, List<IMultiLevelConfig> targets)
    {
        targets.Clear();
        foreach (var name in names)
        {
            if (Enum.TryParse<EquipmentType>(name, out var type) && restaurant.EquipmentDB.TryGet(type, out var equipment) && equipment is IMultiLevelConfig machine)
                targets.Add(machine);
            else if (Enum.TryParse<ItemCode>(name, out var code) && restaurant.ItemsDB.TryGet(code, out var item) && item is IMultiLevelConfig dish)
                targets.Add(dish);
        }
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
