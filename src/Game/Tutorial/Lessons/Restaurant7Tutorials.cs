using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("coconut-7", "7-3", LevelTutorialTrigger.Menu)]
public sealed class Coconut7Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Drink1Machine, EquipmentType.Ingredient1Machine, ItemCode.Drink2);

[LevelTutorial("lemon-7", "7-17", LevelTutorialTrigger.Menu)]
public sealed class Lemon7Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Drink1Machine, EquipmentType.Ingredient2Machine, ItemCode.Drink3);

[LevelTutorial("souvenirs-7", "7-31", LevelTutorialTrigger.Level)]
public sealed class Souvenirs7Tutorial() : VendingTutorial(ItemCode.Snack9);
