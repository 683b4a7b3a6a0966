using Game.Config;

namespace Game.Equipment;

/// <summary>What a waiter gets at a machine.</summary>
/// <param name="Result">What the waiter has in his hands then.</param>
/// <param name="HandItem">What the waiter gives for it; none when he takes the machine's item as it is.</param>
/// <param name="MachineItem">What the machine gives.</param>
public readonly record struct ItemCombination(BaseItemConfig Result, BaseItemConfig? HandItem, BaseItemConfig MachineItem);
