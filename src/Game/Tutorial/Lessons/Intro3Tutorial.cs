using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("intro-3", "3-1", LevelTutorialTrigger.Level)]
public sealed class Intro3Tutorial() : RestaurantIntroductionTutorial(EquipmentType.CleanerStorage, EquipmentType.Drink2Machine);
