using Engine;
using Game.Config;
using Game.World;

namespace Game.Equipment;

/// <summary>The settings of a machine, which makes one item. The code of the machine is the number of that item.</summary>
public sealed class MachineConfig : MultiLevelEquipmentConfig<MachineConfigLevel>
{
    [Authored] BaseItemConfig? _product;
    [Authored] ProductionMode _productionMode;
    [Authored] DishKind _productionEffect;
    [Authored] bool _produceAllAtOnce;
    [Authored] MachineInteraction _interactionType;

    public override EquipmentType Code => EquipmentCodeOffsets.MachineCode(_product?.Code ?? ItemCode.Unknown);

    public BaseItemConfig Product => _product!;

    public ProductionMode ProductionMode => _productionMode;

    /// <summary>The dish that is seen in the hands of a waiter who works here.</summary>
    public DishKind ProductionEffect => _productionEffect;

    /// <summary>Seconds that the machine takes to make its item, or to fill all places at once.</summary>
    public float Period => CurrentLevelConfig?.Period ?? 0;

    /// <summary>How many finished items the machine holds. Only machines that work by themselves have more than one.</summary>
    public int Slots => ProductionMode == ProductionMode.Auto ? CurrentLevelConfig?.Slots ?? 1 : 1;

    public int ProductionPerStep => _produceAllAtOnce ? Slots : 1;

    /// <summary>What the waiter does here, where he has to work himself.</summary>
    public MachineInteraction InteractionType => ProductionMode == ProductionMode.Manual ? _interactionType : MachineInteraction.None;

    protected override void BindLevel(MachineConfigLevel level) => level.Parent ??= this;
}

[Authored]
public sealed class MachineConfigLevel : EquipmentConfigLevel
{
    [Authored] float _period = 5;
    [Authored] int _slots = 1;

    internal MachineConfig? Parent { get; set; }

    public float Period { get => _period; set => _period = value; }

    public int Slots { get => _slots; set => _slots = value; }

    public BaseItemConfig? Product => Parent?.Product;

    public ProductionMode ProductionMode => Parent?.ProductionMode ?? default;
}
