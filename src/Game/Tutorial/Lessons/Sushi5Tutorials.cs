using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

[LevelTutorial("shrimp-sushi-5", "5-4", LevelTutorialTrigger.Menu)]
public sealed class ShrimpSushi5Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Food2Machine, EquipmentType.Ingredient2Machine, ItemCode.Food4, Rice5Tutorial.TableId);

[LevelTutorial("rolls-5", "5-20", LevelTutorialTrigger.Menu)]
public sealed class Rolls5Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Food2Machine, EquipmentType.Ingredient3Machine, ItemCode.Food5, Rice5Tutorial.TableId);

[LevelTutorial("salmon-sushi-5", "5-31", LevelTutorialTrigger.Menu)]
public sealed class SalmonSushi5Tutorial()
    : TwoMachineOrderTutorial(EquipmentType.Food2Machine, EquipmentType.Ingredient1Machine, ItemCode.Food3, Rice5Tutorial.TableId);
