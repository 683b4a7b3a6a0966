using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>The desk at which guests get a table, or pay.</summary>
public sealed class ReceptionConfig : MultiLevelEquipmentConfig<ReceptionConfigLevel>
{
    [Authored] ReceptionKind _versionCode;

    public override EquipmentType Code => _versionCode.ToEquipmentCode();

    /// <summary>The snacks of the desk. Every guest who gets a table is handed one of them.</summary>
    public IReadOnlyList<BaseItemConfig> Snacks => CurrentLevelConfig?.Snacks ?? [];

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;

    public int TipsPrice => CurrentLevelConfig?.TipsPrice ?? 0;
}

[Authored]
public sealed class ReceptionConfigLevel : EquipmentConfigLevel
{
    [Authored] List<BaseItemConfig> _snacks = [];
    [Authored] int _tipsPrice;
    [Authored] double _bonusPatience;

    public IReadOnlyList<BaseItemConfig> Snacks => _snacks;

    /// <summary>What guests leave when they go.</summary>
    public int TipsPrice { get => _tipsPrice; set => _tipsPrice = value; }

    /// <inheritdoc cref="TableConfigLevel.BonusPatience"/>
    public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }
}
