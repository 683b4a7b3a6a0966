using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("pizza-3", "3-4", LevelTutorialTrigger.Level)]
public sealed class Pizza3Tutorial() : MachineIntroductionTutorial(EquipmentType.Food1Machine);

[LevelTutorial("coffee-3", "3-12", LevelTutorialTrigger.Level)]
public sealed class Coffee3Tutorial() : MachineIntroductionTutorial(EquipmentType.Drink1Machine);
