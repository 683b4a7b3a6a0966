using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("intro-6", "6-1", LevelTutorialTrigger.Level)]
public sealed class Intro6Tutorial() : RestaurantIntroductionTutorial(EquipmentType.CleanerStorage, EquipmentType.Drink1Machine);

[LevelTutorial("cheese-6", "6-3", LevelTutorialTrigger.Menu)]
public sealed class Cheese6Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Food3Machine, EquipmentType.Ingredient1Machine, ItemCode.Food5, TableId)
{
    /// <summary>Where all first guests of this restaurant sit.</summary>
    internal const string TableId = "3173eb0a-6803-43d9-846d-c21228ac8742";
}

[LevelTutorial("cookies-6", "6-8", LevelTutorialTrigger.Menu)]
public sealed class Cookies6Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Drink1Machine, EquipmentType.Ingredient2Machine, ItemCode.Drink2, Cheese6Tutorial.TableId);

[LevelTutorial("meat-6", "6-34", LevelTutorialTrigger.Menu)]
public sealed class Meat6Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Food4Machine, EquipmentType.Ingredient1Machine, ItemCode.Food6, Cheese6Tutorial.TableId);
