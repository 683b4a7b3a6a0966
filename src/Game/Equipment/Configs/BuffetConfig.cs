using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>A table from which guests help themselves, as long as the waiter fills it again.</summary>
public sealed class BuffetConfig : MultiLevelEquipmentConfig<BuffetConfigLevel>
{
    [Authored] BuffetKind _versionCode;
    [Authored] BaseItemConfig? _refillItem;
    [Authored] OrderableItemConfig? _productionItem;
    [Authored] bool _shouldGiveItem = true;
    [Authored] VisitTiming _timing = VisitTiming.AfterTable;

    public override EquipmentType Code => BuffetSlotCode.ToEquipmentCode(_versionCode);

    /// <summary>How many portions the buffet holds.</summary>
    public int Slots => CurrentLevelConfig?.Slots ?? 0;

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;

    /// <summary>The item that the waiter brings. One fills all places.</summary>
    public BaseItemConfig? RefillItem => _refillItem;

    public OrderableItemConfig? ProductionItem => _productionItem;

    /// <inheritdoc cref="VendingConfig.ShouldGiveItem"/>
    public bool ShouldGiveItem => _shouldGiveItem;

    public VisitTiming Timing => _timing;
}

[Authored]
public sealed class BuffetConfigLevel : EquipmentConfigLevel
{
    [Authored] int _slots;
    [Authored] double _bonusPatience;

    public int Slots { get => _slots; set => _slots = value; }

    /// <inheritdoc cref="TableConfigLevel.BonusPatience"/>
    public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }
}
