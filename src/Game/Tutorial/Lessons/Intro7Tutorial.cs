using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tutorial;

/// <summary>Shows the player around on the beach, and lets him serve the first cocktail.</summary>
[LevelTutorial("intro-7", "7-1", LevelTutorialTrigger.Level)]
public sealed class Intro7Tutorial() : RestaurantIntroductionTutorial(EquipmentType.CleanerStorage)
{
    protected override TutorialStepProcessor SessionProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        using var alone = GameFeatures.Lock(this, GameFeature.ClientsAutoSpawn);
        using var patience = Actions.HoldPatience();
        var bar = Actions.FindMachinePlacement(EquipmentType.Drink1Machine) ?? throw new LessonLostException("a cocktail bar");
        Client guest;
        using (InputLockFilter.Block(bar.SceneObject))   // not before the player knows what for
        {
            await ShowAroundAsync(token);
            (guest, _) = await TutorialActions.FindOrderAsync(ItemCode.Drink1, token);
        }
        await Actions.AskToFetchAsync(Phrase(5), bar, ItemCode.Drink1, token, lit: Actions.AtTable(guest));
        await Actions.AskToServeAsync(Phrase(6), guest, token);
        Complete();
    }
}
