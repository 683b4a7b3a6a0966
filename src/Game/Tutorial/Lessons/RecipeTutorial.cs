using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>
/// Shows the first dish of a restaurant that gets something on top. Other guests come meanwhile, and the lesson comes whenever the level is
/// played.
/// </summary>
/// <param name="topping">The machine that finishes the dish.</param>
/// <param name="keepsItems">A waiter with both hands full frees one only when the player has sent him for the dish.</param>
public abstract class RecipeTutorial(EquipmentType topping, bool keepsItems = false) : TutorialScenario
{
    const double SecondsToSettle = 0.5;

    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        var machine = Actions.FindMachinePlacement(EquipmentType.Food1Machine) ?? throw new LessonLostException("a machine for the dish");
        Client guest;
        using (Actions.LockInput())
        using (Actions.HurryGuests())
        {
            (guest, var order) = await TutorialActions.FindOrderAsync(ItemCode.Food3, token);
            order.PatienceTimer?.SetInfinite();
            await Wait.UnscaledSeconds(SecondsToSettle, token);
        }
        await Actions.AskToFetchAsync(Phrase(1), machine, ItemCode.Food1, token, lit: Actions.AtTable(guest), keepsItems: keepsItems);
        await Actions.AskToFetchAsync(Phrase(2), Actions.FindMachinePlacement(topping), ItemCode.Food3, token);
        await Actions.AskToServeAsync(Phrase(3), guest, token);
    }
}

/// <summary>Puts pineapple on a burger.</summary>
[LevelTutorial("pineapple-2", "2-8", LevelTutorialTrigger.Level)]
public sealed class Pineapple2Tutorial() : RecipeTutorial(EquipmentType.Ingredient1Machine);

/// <summary>Puts herbs on a pizza.</summary>
[LevelTutorial("green-3", "3-6", LevelTutorialTrigger.Level)]
public sealed class Green3Tutorial() : RecipeTutorial(EquipmentType.Ingredient2Machine, keepsItems: true);
