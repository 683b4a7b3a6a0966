using Engine;

namespace Game.Equipment;

/// <summary>A stand in the street, where guests order without sitting down.</summary>
public sealed class StallConfig : MultiLevelEquipmentConfig<StallConfigLevel>
{
    [Authored] StallKind _versionCode;

    public override EquipmentType Code => _versionCode.ToEquipmentCode();

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;

    public int TipsPrice => CurrentLevelConfig?.TipsPrice ?? 0;
}

[Authored]
public sealed class StallConfigLevel : EquipmentConfigLevel
{
    [Authored] int _tipsPrice;
    [Authored] double _bonusPatience;

    public int TipsPrice { get => _tipsPrice; set => _tipsPrice = value; }

    /// <inheritdoc cref="TableConfigLevel.BonusPatience"/>
    public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }
}
