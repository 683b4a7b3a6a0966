using Engine;

namespace Game.Equipment;

public sealed class TableConfig : MultiLevelEquipmentConfig<TableConfigLevel>
{
    [Authored] TableKind _versionCode;

    public override EquipmentType Code => _versionCode.ToEquipmentCode();

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;

    public double StainDelay => CurrentLevelConfig?.StainDelay ?? 0;

    public int AssignationPrice => CurrentLevelConfig?.AssignationPrice ?? 0;
}

[Authored]
public sealed class TableConfigLevel : EquipmentConfigLevel
{
    [Authored] int _assignationPrice;
    [Authored] double _bonusPatience, _stainDelay;

    /// <summary>What guests pay for being seated.</summary>
    public int AssignationPrice { get => _assignationPrice; set => _assignationPrice = value; }

    /// <summary>Seconds that guests wait longer here.</summary>
    public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }

    /// <summary>Seconds until dirt draws flies.</summary>
    public double StainDelay { get => _stainDelay; set => _stainDelay = value; }
}
