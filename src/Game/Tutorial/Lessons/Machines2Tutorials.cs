using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("burger-2", "2-3", LevelTutorialTrigger.Level)]
public sealed class Burger2Tutorial() : MachineIntroductionTutorial(EquipmentType.Food1Machine);

[LevelTutorial("juice-2", "2-4", LevelTutorialTrigger.Level)]
public sealed class Juice2Tutorial() : MachineIntroductionTutorial(EquipmentType.Drink2Machine);

[LevelTutorial("corn-2", "2-41", LevelTutorialTrigger.Level)]
public sealed class Corn2Tutorial() : MachineIntroductionTutorial(EquipmentType.Food2Machine);
