using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("coffee-4", "4-3", LevelTutorialTrigger.Level)]
public sealed class Coffee4Tutorial() : MachineIntroductionTutorial(EquipmentType.Drink1Machine);

[LevelTutorial("tea-4", "4-15", LevelTutorialTrigger.Level)]
public sealed class Tea4Tutorial() : MachineIntroductionTutorial(EquipmentType.Drink2Machine);

[LevelTutorial("flowers-4", "4-39", LevelTutorialTrigger.Level)]
public sealed class Flowers4Tutorial() : VendingTutorial(ItemCode.Snack9, ItemCode.Snack8);
