using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("intro-5", "5-1", LevelTutorialTrigger.Level)]
public sealed class Intro5Tutorial() : RestaurantIntroductionTutorial(EquipmentType.CleanerStorage, EquipmentType.Drink2Machine);

[LevelTutorial("soda-5", "5-12", LevelTutorialTrigger.Level)]
public sealed class Soda5Tutorial() : MachineIntroductionTutorial(EquipmentType.Drink1Machine);

[LevelTutorial("toilet-5", "5-25", LevelTutorialTrigger.Level)]
public sealed class Toilet5Tutorial() : MachineIntroductionTutorial(EquipmentType.Toilet1)
{
    protected override BaseViewPlacement? FindEquipment() => Actions.GetPlacement<ToiletViewPlacement>();
}
