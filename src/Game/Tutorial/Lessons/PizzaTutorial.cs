using System.Threading;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>A lesson about pizzas and what goes on them.</summary>
public abstract class PizzaTutorial : TutorialScenario
{
    protected const EquipmentType Oven = EquipmentType.Food1Machine;
    protected const EquipmentType Cheese = EquipmentType.Ingredient1Machine;
    protected const EquipmentType Herbs = EquipmentType.Ingredient2Machine;

    protected const ItemCode Plain = ItemCode.Food1;
    protected const ItemCode WithCheese = ItemCode.Food2;
    protected const ItemCode WithHerbs = ItemCode.Food3;
    protected const ItemCode WithEverything = ItemCode.Food4;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    protected abstract Task TeachAsync(CancellationToken token);
}
