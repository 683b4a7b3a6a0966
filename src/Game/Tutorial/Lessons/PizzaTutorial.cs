using System.Linq;
using System.Threading;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

/// <summary>A lesson about pizzas, which asks for one topping after the other by what the waiter has in his hands by now.</summary>
public abstract class PizzaTutorial : TutorialScenario
{
    const double SecondsToSetOff = 0.5;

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

    /// <summary>
    /// Asks for a tap on a machine. Then the player looks on until the waiter has come back from it, with or without what was wanted.
    /// </summary>
    /// <param name="lit">What else stands in the light until the player has tapped.</param>
    protected async Task AskAsync(int line, EquipmentType machine, object lit, CancellationToken token)
    {
        var target = Actions.FindMachinePlacement(machine) ?? throw new LessonLostException("a machine for pizzas");
        using (Actions.Highlight(lit))
            await Actions.AskForTapAsync(Phrase(line), target, token, PhraseOptions.PauseGame, pauseModelTime: true);
        await LetWaiterFinishAsync(token);
    }

    protected async Task LetWaiterFinishAsync(CancellationToken token)
    {
        using var noInput = Actions.LockInput();
        var staff = (await TutorialActions.WaitForSessionAsync(token)).AgentManager;
        await Wait.Seconds(SecondsToSetOff, token);
        await Wait.While(() => staff.HasWork(AgentType.Waiter), token);
    }

    protected static int Count(IAgentHands hands, ItemCode item) => hands.Items.Values.Count(held => held.Code == item);
}
