using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Cheese becomes a meal on the stove.</summary>
[LevelTutorial("cheese-6", "6-3", LevelTutorialTrigger.Menu)]
public sealed class Cheese6Tutorial() : TwoMachineOrderTutorial(EquipmentType.Food3Machine, EquipmentType.Ingredient1Machine, ItemCode.Food5, FirstTable)
{
    internal const string FirstTable = "3173eb0a-6803-43d9-846d-c21228ac8742";
}

/// <summary>A cookie on the cocoa.</summary>
[LevelTutorial("cookies-6", "6-8", LevelTutorialTrigger.Menu)]
public sealed class Cookies6Tutorial() : TwoMachineOrderTutorial(EquipmentType.Drink1Machine, EquipmentType.Ingredient2Machine, ItemCode.Drink2, Cheese6Tutorial.FirstTable);

/// <summary>Meat goes on the stove too.</summary>
[LevelTutorial("meat-6", "6-34", LevelTutorialTrigger.Menu)]
public sealed class Meat6Tutorial() : TwoMachineOrderTutorial(EquipmentType.Food4Machine, EquipmentType.Ingredient1Machine, ItemCode.Food6, Cheese6Tutorial.FirstTable);
