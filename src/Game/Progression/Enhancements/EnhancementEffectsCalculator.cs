using Game.Config;
using Game.Equipment;

namespace Game.Progression;

/// <summary>A number of equipment, such as its price or how long guests have patience there.</summary>
public readonly record struct EnhancementParameterValue(EquipmentParameter Type, double Value);

/// <summary>What a level of an upgrade does to a number, and between which values all levels lie.</summary>
public readonly record struct EnhancementParameterDiff(EquipmentParameter Type, double Prev, double Next, double First, double Last)
{
    /// <summary>True when this level leaves the number as it is, though another one does not.</summary>
    public bool IsUnchanged => Prev == Next;

    /// <summary>True when the number counts whole things.</summary>
    public bool IsCountable => Type is EquipmentParameter.Slots or EquipmentParameter.DirtyCount;
}

/// <summary>Finds out what the player gets for his money.</summary>
public static class EnhancementEffectsCalculator
{
    /// <summary>All numbers that change at some level, in the order in which the equipment names them.</summary>
    public static IReadOnlyList<EnhancementParameterDiff> GetDiffs(
        EnhancementLevelData prev, EnhancementLevelData next, EnhancementLevelData first, EnhancementLevelData last)
    {
        var before = GetLevelParameters(prev);
        var after = GetLevelParameters(next);
        var start = GetLevelParameters(first);
        var end = GetLevelParameters(last);
        var diffs = new List<EnhancementParameterDiff>();
        // All levels have the same targets, and so the same numbers in the same order.
        for (var i = 0; i < before.Count; i++)
            if (start[i].Value != end[i].Value)
                diffs.Add(new(before[i].Type, before[i].Value, after[i].Value, start[i].Value, end[i].Value));
        return diffs;
    }

    /// <summary>The numbers of all targets. When several targets have the same kind of number, that of the first one counts.</summary>
    public static IReadOnlyList<EnhancementParameterValue> GetLevelParameters(EnhancementLevelData level)
    {
        var values = new List<EnhancementParameterValue>();
        foreach (var target in level.Targets)
            foreach (var value in target == null ? [] : Extract(level.GetTargetLevel(target)))
                if (!values.Exists(known => known.Type == value.Type))
                    values.Add(value);
        return values;
    }

    static EnhancementParameterValue[] Extract(IEquipmentLevel? level) => level switch
    {
        MachineConfigLevel machine => Extract(machine),
        BuffetConfigLevel buffet =>
        [
            new(EquipmentParameter.Slots, buffet.Slots),
            new(EquipmentParameter.Patience, buffet.BonusPatience),
        ],
        FuelConfigLevel fuel => [new(EquipmentParameter.WorkDuration, fuel.WorkDuration)],
        ToiletConfig.ToiletLevelConfig toilet =>
        [
            new(EquipmentParameter.Price, toilet.Price),
            new(EquipmentParameter.Patience, toilet.BonusPatience),
            new(EquipmentParameter.DirtyCount, toilet.DirtyCount),
        ],
        CleanerConfigLevel cleaner => [new(EquipmentParameter.CleanDuration, cleaner.CleanDuration)],
        OrderableConfigLevel dish => [new(EquipmentParameter.Price, dish.Price)],
        TableConfigLevel table =>
        [
            new(EquipmentParameter.AssignationPrice, table.AssignationPrice),
            new(EquipmentParameter.Patience, table.BonusPatience),
            new(EquipmentParameter.StainDelay, table.StainDelay),
        ],
        ReceptionConfigLevel reception =>
        [
            new(EquipmentParameter.Patience, reception.BonusPatience),
            new(EquipmentParameter.Tips, reception.TipsPrice),
        ],
        VendingConfigLevel vending => [new(EquipmentParameter.Patience, vending.BonusPatience)],
        HeaterConfigLevel heater =>
        [
            new(EquipmentParameter.Patience, heater.BonusPatience),
            new(EquipmentParameter.ClientCapacity, Math.Max(HeaterConfig.FewestSlots, heater.Slots)),
        ],
        _ => [],
    };

    static EnhancementParameterValue[] Extract(MachineConfigLevel machine) => machine.ProductionMode switch
    {
        ProductionMode.Auto => [new(EquipmentParameter.Production, machine.Period), new(EquipmentParameter.Slots, machine.Slots)],
        ProductionMode.Manual => [new(EquipmentParameter.Production, machine.Period)],
        _ => [],
    };
}
