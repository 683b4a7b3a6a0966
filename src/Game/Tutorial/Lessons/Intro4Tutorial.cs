using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows the player around in the bakery, and takes him through the whole making of a cake: dough, oven, waiting, guest.</summary>
[LevelTutorial("intro-4", "4-1", LevelTutorialTrigger.Level)]
public sealed class Intro4Tutorial() : RestaurantIntroductionTutorial(EquipmentType.CleanerStorage)
{
    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        using var alone = GameFeatures.Lock(this, GameFeature.ClientsAutoSpawn);
        using var patience = Actions.HoldPatience();
        var mixer = Find(EquipmentType.Food1Machine);
        var oven = Find(EquipmentType.Ingredient1Machine);
        Client guest;
        using (InputLockFilter.Block(mixer.SceneObject, oven.SceneObject))   // not before the player knows what for
        {
            await ShowAroundAsync(token);
            (guest, _) = await TutorialActions.FindOrderAsync(ItemCode.Food2, token);
        }
        await Actions.AskToFetchAsync(Phrase(5), mixer, ItemCode.Food1, token, lit: Actions.AtTable(guest));
        await BakeAsync(oven, token);
        await Actions.AskToServeAsync(Phrase(9), guest, token);
        Complete();
    }

    async Task BakeAsync(ProductionMachineViewPlacement oven, CancellationToken token)
    {
        var session = await TutorialActions.WaitForSessionAsync(token);
        using var light = Actions.Highlight(new object?[] { session.AgentManager.GetAgentView(AgentType.Waiter), oven });
        var baking = Actions.WaitForItemProducedAsync(ItemCode.Food2, token);
        await Actions.AskToUseAsync(Phrase(6), oven, ItemCode.Food1, token);
        await Actions.SayUntilAsync(Phrase(7), baking, token);
        await Actions.AskToFetchAsync(Phrase(8), oven, ItemCode.Food2, token);
    }

    ProductionMachineViewPlacement Find(EquipmentType code) =>
        Actions.FindMachinePlacement(code) ?? throw new LessonLostException($"a {code}");
}
