using Game.Config;
using Game.Equipment;
using static Game.Config.EquipmentParameter;

namespace Game.Level;

/// <summary>
/// Writes parameters from the server into the levels of equipment. All equipment has the parameter that says in which level of the
/// restaurant it comes; the others are listed by each patcher.
/// </summary>
public abstract class LevelPatcher<TLevel>(params (EquipmentParameter Parameter, Action<TLevel, double> Write)[] parameters)
    : IConfigPatcher where TLevel : class, IEquipmentLevel
{
    public void Apply(object config, int levelIndex, EquipmentParameter parameter, double value)
    {
        if (((IMultiLevelConfig)config).GetLevelConfig(levelIndex) is not TLevel level)
            return;
        if (parameter == LevelLock)
            level.RestaurantLevelLock = Numbers.ToInt(value);
        else
            Array.Find(parameters, known => known.Parameter == parameter).Write?.Invoke(level, value);
    }
}

// Fractions are written with single precision, which the server uses too.

public sealed class ItemLevelConfigPatcher() : LevelPatcher<OrderableConfigLevel>(
    (Price, (level, value) => level.Price = Numbers.ToInt(value)));

public sealed class CleanerConfigPatcher() : LevelPatcher<CleanerConfigLevel>(
    (CleanDuration, (level, value) => level.CleanDuration = (float)value));

public sealed class FuelItemConfigPatcher() : LevelPatcher<FuelConfigLevel>(
    (WorkDuration, (level, value) => level.WorkDuration = (float)value));

public sealed class ReceptionConfigPatcher() : LevelPatcher<ReceptionConfigLevel>(
    (Patience, (level, value) => level.BonusPatience = (float)value),
    (Tips, (level, value) => level.TipsPrice = Numbers.ToInt(value)));

public sealed class StallConfigPatcher() : LevelPatcher<StallConfigLevel>(
    (Patience, (level, value) => level.BonusPatience = (float)value),
    (Tips, (level, value) => level.TipsPrice = Numbers.ToInt(value)));

public sealed class VendingConfigPatcher() : LevelPatcher<VendingConfigLevel>(
    (Patience, (level, value) => level.BonusPatience = (float)value));

public sealed class HeaterConfigPatcher() : LevelPatcher<HeaterConfigLevel>(
    (Patience, (level, value) => level.BonusPatience = (float)value),
    (Slots, (level, value) => level.Slots = Numbers.ToInt(value)));

public sealed class BuffetConfigPatcher() : LevelPatcher<BuffetConfigLevel>(
    (Patience, (level, value) => level.BonusPatience = (float)value),
    (Slots, (level, value) => level.Slots = Numbers.ToInt(value)));

public sealed class MachineConfigPatcher() : LevelPatcher<MachineConfigLevel>(
    (Slots, (level, value) => level.Slots = Numbers.ToInt(value)),
    (Production, (level, value) => level.Period = (float)value));

public sealed class TableConfigPatcher() : LevelPatcher<TableConfigLevel>(
    (Patience, (level, value) => level.BonusPatience = (float)value),
    (AssignationPrice, (level, value) => level.AssignationPrice = Numbers.ToInt(value)),
    (StainDelay, (level, value) => level.StainDelay = (float)value));

public sealed class ToiletConfigPatcher() : LevelPatcher<ToiletConfig.ToiletLevelConfig>(
    (Price, (level, value) => level.Price = Numbers.ToInt(value)),
    (Patience, (level, value) => level.BonusPatience = (float)value),
    (DirtyCount, (level, value) => level.DirtyCount = Numbers.ToInt(value)));
