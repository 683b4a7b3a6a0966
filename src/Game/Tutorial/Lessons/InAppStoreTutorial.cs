using System.Threading;
using Engine;
using Game.Level;
using Game.Shop;
using Game.Ui;

namespace Game.Tutorial;

/// <summary>Shows the way into the shop, and what costs no money there.</summary>
[LevelTutorial("iap-store", "1-5", LevelTutorialTrigger.Menu)]
public sealed class InAppStoreTutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.UIAutoWindows];

    protected override TutorialStepProcessor StateProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (States.Current is MainMenuState && CurrentStep < 1)
            await LeadToShopAsync(token);
        else if (States.Current is InAppShopState shop)
            await ShowShopAsync(shop, token);
    }

    async Task LeadToShopAsync(CancellationToken token)
    {
        await Actions.WaitForRewardsAsync(token);
        SceneObject button;
        using (Actions.LockInput())
            button = await Actions.FindTaggedAsync("StoreButton", token);
        using var finger = Actions.PointAt(button.Transform, isLit: true);
        Actions.ShowPhrase(Phrase(1), token: token);
        await Actions.HighlightAndWaitClickAsync("CoinsCounter", token, dark: true);
        Actions.CloseSpeech();
        AdvanceStep();
    }

    /// <summary>Shows what the shop gives for an advertisement. The lesson goes to its end now, whatever opens over the shop.</summary>
    async Task ShowShopAsync(InAppShopState shop, CancellationToken token)
    {
        Disposables.Add(HoldPage());
        var view = await Actions.FindAsync(() => shop.Data.View, "the shop", token);
        using (Actions.LockInput())
            await view.ShowSegmentAsync(ShopSegment.Products, token);
        if (view.GetAdProducts() is { Length: > 0 } lots)
            using (Actions.Highlight(lots))
                await Actions.ShowPhraseAsync(Phrase(2), token: token);
        Complete();
    }
}
