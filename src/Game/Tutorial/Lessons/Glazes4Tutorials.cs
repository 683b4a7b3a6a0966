using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows how glaze makes a dearer cake of a ready one. The oven has a cake already, so that nobody has to wait.</summary>
[LevelTutorial("blue-glaze-4", "4-8", LevelTutorialTrigger.Level)]
public sealed class BlueGlaze4Tutorial() : FirstOrderTutorial(ItemCode.Food3)
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.ClientsAutoSpawn];

    protected override async Task PrepareAsync(CancellationToken token)
    {
        var session = await TutorialActions.WaitForSessionAsync(token);
        if (session.TryGetMachine(ItemCode.Ingredient1, out var oven))
            oven.AddProduct(Actions.Restaurant.Config!.ItemsDB.Get(ItemCode.Food2)!);
    }

    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        using (Actions.Highlight(Actions.AtTable(guest)))
            await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.PauseGame, token: token);
        await Actions.AskToFetchAsync(Phrase(2), Actions.FindMachinePlacement(EquipmentType.Ingredient1Machine), ItemCode.Food2, token);
        await Actions.AskToFetchAsync(Phrase(3), Actions.FindMachinePlacement(EquipmentType.Ingredient2Machine), ItemCode.Food3, token);
        await Actions.AskToServeAsync(Phrase(4), guest, token);
    }
}

/// <summary>Glazes two cakes at once, and one of them in two colours.</summary>
[LevelTutorial("pink-glaze-4", "4-22", LevelTutorialTrigger.Level)]
public sealed class PinkGlaze4Tutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage];

    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        Client guest;
        using (Actions.LockInput())
        {
            (guest, var order) = await TutorialActions.FindOrderAsync(ItemCode.Food5, token);
            order.PatienceTimer?.SetInfinite();
            await Actions.FillHandsAsync(ItemCode.Food2, token);   // baking was another lesson
        }
        using var timers = Actions.HoldWishTimers();
        await GlazeAsync(guest, token);
        await Actions.AskToServeAsync(Phrase(5), guest, token);
        Complete();
    }

    async Task GlazeAsync(Client guest, CancellationToken token)
    {
        var blue = Actions.FindMachinePlacement(EquipmentType.Ingredient2Machine);
        var pink = Actions.FindMachinePlacement(EquipmentType.Ingredient3Machine);
        var table = Actions.AtTable(guest);
        using (Actions.Highlight(table))
        {
            await Actions.PresentAsync(Phrase(1), pink, token);
            await Actions.AskForTapAsync(Phrase(2), pink, token, PhraseOptions.PauseGame, pauseModelTime: true);
        }
        await Actions.AskToFetchAsync(Phrase(3), pink, ItemCode.Food4, token, count: 2, lit: table);
        await Actions.AskToFetchAsync(Phrase(4), blue, ItemCode.Food5, token, lit: table);
    }
}
