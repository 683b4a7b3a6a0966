using Engine;

namespace Game.Equipment;

/// <summary>A fire with a bench, at which guests warm up before they come in.</summary>
public sealed class HeaterConfig : MultiLevelEquipmentConfig<HeaterConfigLevel>
{
    internal const int FewestSlots = 2;

    public override EquipmentType Code => EquipmentType.Heater;

    public int Slots => Math.Max(FewestSlots, CurrentLevelConfig?.Slots ?? 0);

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;
}

[Authored]
public sealed class HeaterConfigLevel : EquipmentConfigLevel
{
    [Authored] int _slots = 1;
    [Authored] double _bonusPatience = 5;

    /// <summary>Seats on the bench.</summary>
    public int Slots { get => _slots; set => _slots = value; }

    /// <inheritdoc cref="TableConfigLevel.BonusPatience"/>
    public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }
}
