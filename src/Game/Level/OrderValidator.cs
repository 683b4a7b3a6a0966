using Game.Config;
using Game.Equipment;
using Game.Models;

namespace Game.Level;

/// <summary>Knows what can be served at a level of a restaurant.</summary>
public sealed class OrderValidator
{
    /// <summary>True when there is a machine for an item that can be ordered, or for everything that the item is made of.</summary>
    public bool Validate(BaseItemConfig item, EquipmentDB equipment, LevelId level)
    {
        if (item is IOrderableItem orderable && IsMachineAvailable(orderable, equipment, level))
            return true;
        if (item is not ICompositeItem composite)
            return false;
        foreach (var component in composite.PrimaryRecipe.Components)
            if (!Validate(component, equipment, level))
                return false;
        return true;
    }

    public bool IsMachineAvailable(IOrderableItem item, EquipmentDB equipment, LevelId level) =>
        equipment.TryGet(EquipmentCodeOffsets.MachineCode(item.Code), out var machine) && level.Level >= machine.RestaurantLevelLock;
}
