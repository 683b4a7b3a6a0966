using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>A machine or a photo corner from which guests want something once.</summary>
public sealed class VendingConfig : MultiLevelEquipmentConfig<VendingConfigLevel>
{
    [Authored] VendingKind _versionCode;
    [Authored] OrderableItemConfig[] _items = [];
    [Authored] bool _shouldGiveItem = true;
    [Authored] VisitTiming _timing = VisitTiming.AfterTable;

    public override EquipmentType Code => _versionCode.ToEquipmentCode();

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;

    public IReadOnlyList<OrderableItemConfig> Items => _items;

    /// <summary>Whether guests carry with them what they got here.</summary>
    public bool ShouldGiveItem => _shouldGiveItem;

    public VisitTiming Timing => _timing;

    public bool IsPhotoZone => _versionCode.IsPhotoZone();
}

[Authored]
public sealed class VendingConfigLevel : EquipmentConfigLevel
{
    [Authored] double _bonusPatience;

    /// <inheritdoc cref="TableConfigLevel.BonusPatience"/>
    public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }
}
