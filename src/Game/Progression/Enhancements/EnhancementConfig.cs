using System.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>An upgrade that the player buys level by level. Each level makes all its targets better.</summary>
public sealed class EnhancementConfig : IdentifiableScriptable
{
    [Authored] List<IdentifiableScriptable?> _targets = [];
    [Authored] List<EnhancementLevelData> _levels = [];
    IReadOnlyList<IMultiLevelConfig?>? _castedTargets;

    public IReadOnlyList<IMultiLevelConfig?> Targets => _castedTargets ??= [.. _targets.Cast<IMultiLevelConfig?>()];

    public int TotalEnhancementLevels => _levels.Count;

    /// <summary>The level of the restaurant with which the first target comes. Others may follow later.</summary>
    public int FirstRestaurantLevel => Targets.Min(static target => target?.GetLevelConfig(0)?.RestaurantLevelLock) ?? 0;

    /// <summary>The level at an index. One that does not exist is reported, and the nearest takes its place.</summary>
    public EnhancementLevelData GetLevel(int index)
    {
        if (index < 0 || index >= _levels.Count)
        {
            Prod.LogError($"Enhancement level {index} is out of {Name} range. Enhancement has total {_levels.Count} levels.");
            index = Math.Clamp(index, 0, _levels.Count - 1);
        }
        _levels[index].Initialize(this, index);
        return _levels[index];
    }

    /// <summary>The level of the restaurant from which on a level of the upgrade can be bought.</summary>
    /// <param name="equipment">Items without levels open with their machine, if it is given.</param>
    public int GetRestaurantLevelLock(int levelIndex, EquipmentDB? equipment)
    {
        var latest = 0;
        foreach (var target in _targets)
        {
            var levels = target switch
            {
                IMultiLevelConfig own => own,
                BaseItemConfig item => equipment?.Get<MachineConfig>(EquipmentCodeOffsets.MachineCode(item.Code)),
                _ => null,
            };
            if (levels?.GetLevelConfig(levelIndex) is { } level)
                latest = Math.Max(latest, level.RestaurantLevelLock);
        }
        return latest;
    }
}
