using System.Threading;
using Game.Equipment;
using Game.Level;
using Game.Ui;

namespace Game.Tutorial;

/// <summary>
/// Shows in the menu where the player can look at all restaurants, and then shows him around in the second one. Each comes only once.
/// </summary>
[LevelTutorial("restaurant-preview-intro-2", "2-1", LevelTutorialTrigger.Menu)]
public sealed class RestaurantPreviewIntro2Tutorial()
    : RestaurantIntroductionTutorial(EquipmentType.Drink1Machine, EquipmentType.CleanerStorage)
{
    protected override GameFeature[] LockedFeatures => [GameFeature.LevelIntroMessage, GameFeature.UIAutoWindows];

    protected override TutorialStepProcessor StateProcessor => ShowRestaurantsAsync;

    protected override TutorialStepProcessor SessionProcessor => ShowRestaurantAsync;

    protected override DialogPhraseKey Line(int number) => new("intro-2", number);

    async Task ShowRestaurantsAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (CurrentStep > 0 || States.Current is not MainMenuState)
            return;
        await Actions.WaitForRewardsAsync(token);
        Disposables.Add(HoldPage());
        await Actions.ShowPhraseAsync(new("restaurant-preview", 1), PhraseOptions.NoHighlight, token: token);
        var button = await Actions.FindTaggedAsync("RestaurantPreviewButton", token);
        Actions.ShowHint(button);
        using (Actions.Highlight(button))
            await Actions.ShowPhraseAsync(new("restaurant-preview", 2), token: token);
        AdvanceStep();
    }

    async Task ShowRestaurantAsync(CancellationToken token)
    {
        if (CurrentStep >= 2)
            return;
        await ShowAroundAsync(token);
        AdvanceStep();
    }
}
