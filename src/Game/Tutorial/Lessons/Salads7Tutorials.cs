using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Lets the waiter take a bowl in each hand, and shows what goes on them, one topping at a time.</summary>
/// <param name="dish"><inheritdoc cref="FirstOrderTutorial" path="/param[@name='dish']"/></param>
/// <param name="line">The first line about the bowls. There is a line for each tap.</param>
/// <param name="toppings">The machines with the toppings, and what they make of a bowl.</param>
public abstract class SaladTutorial(ItemCode dish, int line, params (EquipmentType Machine, ItemCode Made)[] toppings)
    : FirstOrderTutorial(dish, "efeeadc1-0c7b-4d66-b6a1-7261a6592f96")
{
    const float SecondsToLook = 0.7f;

    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var next = line;
        await AskAsync(EquipmentType.Food1Machine, ItemCode.Food1);
        using (Actions.Highlight(await Actions.FindHandsAsync(token)))
        {
            await AskAsync(EquipmentType.Food1Machine, ItemCode.Food1, count: 2);
            await Actions.PauseForLookingAsync(SecondsToLook, token);
            foreach (var (machine, made) in toppings)
                await AskAsync(machine, made);
        }
        await Actions.AskToServeAsync(Phrase(next), guest, token);

        Task AskAsync(EquipmentType machine, ItemCode made, int count = 1)
        {
            object[] lit = [Actions.AtTable(guest), DecorOf(machine)];
            return Actions.AskToFetchAsync(Phrase(next++), Actions.FindMachinePlacement(machine), made, token, count, lit);
        }
    }

    /// <summary>The things that hang over a machine and belong to it.</summary>
    protected IReadOnlyList<SceneObject> DecorOf(EquipmentType machine) => Actions.Restaurant.View!.GetEquipmentDecor(machine);
}

/// <summary>Makes a salad with cheese, and one without.</summary>
[LevelTutorial("cheese-7", "7-6", LevelTutorialTrigger.Menu)]
public sealed class Cheese7Tutorial() : SaladTutorial(ItemCode.Food2, 2, (EquipmentType.Ingredient3Machine, ItemCode.Food2))
{
    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        EquipmentType[] machines = [EquipmentType.Food1Machine, EquipmentType.Ingredient3Machine];
        using (Actions.Highlight(Actions.AtTable(guest)))
        using (Actions.Highlight(Array.ConvertAll(machines, Actions.FindMachinePlacement)))
        using (Actions.Highlight(Array.ConvertAll(machines, DecorOf)))
            await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.PauseGame, token: token);
        await base.ServeAsync(guest, token);
    }
}

/// <summary>Puts vegetables on a plain salad, and on one with cheese.</summary>
[LevelTutorial("vegetables-7", "7-23", LevelTutorialTrigger.Menu)]
public sealed class Vegetables7Tutorial() : SaladTutorial(ItemCode.Food4, 1,
    (EquipmentType.Ingredient4Machine, ItemCode.Food3),
    (EquipmentType.Ingredient3Machine, ItemCode.Food2),
    (EquipmentType.Ingredient4Machine, ItemCode.Food4));
