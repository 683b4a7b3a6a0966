using System.Threading;
using Engine;
using Game.Clients;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Leads to the first upgrade, from the kitchen through the delivery to the next level, and shows there how guests come to their tables.
/// The player has the money for the upgrade in any case.
/// </summary>
[LevelTutorial("upgrade-equipment", "1-2", LevelTutorialTrigger.Menu)]
public sealed class UpgradeEquipmentTutorial : TutorialScenario
{
    const string Upgrade = "e4381cefa3b4421ca24765911f98dde5";   // the cleaning cart

    protected override GameFeature[] LockedFeatures =>
    [
        GameFeature.LevelIntroMessage, GameFeature.LevelPause, GameFeature.MenuLevelStartButton, GameFeature.UIAutoWindows,
        GameFeature.EnhancementDeliveries, GameFeature.EnhancementsWindowRequestNotifications,
    ];

    protected override TutorialStepProcessor StateProcessor => TeachInMenuAsync;

    protected override TutorialStepProcessor SessionProcessor => TeachInLevelAsync;

    async Task TeachInMenuAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (CurrentStep == 0)
            await TeachUpgradeAsync(token);
        else if (CurrentStep == 1)
            await LeadToLevelAsync(token);
        else
            Complete();
    }

    async Task TeachUpgradeAsync(CancellationToken token)
    {
        if (States.Current is not MainMenuState)
            return;
        var upgrade = CoreHub.ContextManager.Get<EnhancementsContext>().GetEnhancementState(Upgrade);
        if (upgrade is { Level: >= 1 } or { DeliveryState: not DeliveryState.None })
        {
            await LeadToLevelAsync(token);
            return;
        }
        await Actions.WaitForRewardsAsync(token);   // the first money that he has earned, in full light
        using var closing = GameFeatures.Lock(this, GameFeature.EnhancementsWindowCloseButton);
        using (LockStates())
        {
            await BuyAsync(token);
            await SpeedUpAsync(token);
            closing.Dispose();
            await LeadToLevelAsync(token);
        }
    }

    async Task BuyAsync(CancellationToken token)
    {
        SceneObject shopButton;
        using (InputLockFilter.LockAll())
        {
            await Actions.WaitForContextActiveAsync<UIMainMenuContext>(token);
            shopButton = await Actions.WaitForContextObjectAsync<UIMainMenuContext>(
                static menu => menu.EnhancementsButton?.SceneObject, token);
        }
        await Actions.AskForTapAsync(Phrase(1), shopButton, token);

        using var noInput = InputLockFilter.LockAll();
        var shop = await Actions.WaitForContextActiveAsync<UIEnhancementShopContext>(token);
        if (shop.SelectedEnhancement != Upgrade)
        {
            var tab = await Actions.FindAsync(() => shop.GetEnhancementTab(Upgrade)?.SceneObject, "the first upgrade", token);
            await Actions.AskForTapAsync(Phrase(2), tab, token);
        }
        var wallet = CoreHub.Models.Get<CurrencyModel>();
        var price = shop.SelectedEnhancementPrice;
        if (!wallet.Has(price))
            wallet.SetBalance(price.Currency, price.Amount, GenericOperationSource.Tutorial);
        using (Actions.Highlight(await FindDetailsAsync(token)))
            await Actions.AskForTapAsync(Phrase(2), "EnhancementBuyButton", token);
        AdvanceStep();
    }

    /// <summary>Finds what the kitchen tells about the chosen upgrade: its picture, and what it changes.</summary>
    async Task<object[]> FindDetailsAsync(CancellationToken token) =>
        [await Actions.FindTaggedAsync("EnhancementCard", token), await Actions.FindTaggedAsync("EnhancementChanges", token)];

    /// <summary>Lets the player tap nothing but the button that hurries the delivery, until the box stands before the door.</summary>
    async Task SpeedUpAsync(CancellationToken token)
    {
        var button = await Actions.FindTaggedAsync("SpeedUpDeliveryButton", token);
        using var onlyThis = InputLockFilter.AllowOnly(button);
        using var details = Actions.Highlight(await FindDetailsAsync(token));
        using var light = Actions.Highlight(button);
        using var finger = Actions.PointAt(button.Transform, isLit: true);
        Actions.ShowPhrase(Phrase(3), token: token);
        await Actions.ShowDeliveredEnhancementsAsync(strictCall: true, token);
        Actions.CloseSpeech();
    }

    async Task LeadToLevelAsync(CancellationToken token)
    {
        if (States.Current is not MainMenuState)
            return;
        var upgrades = CoreHub.ContextManager.Get<EnhancementsContext>();
        if (upgrades.GetNextDelivery() is { } ordered)
            upgrades.SkipDelivery(ordered.Id);   // he cannot play before it is there
        await Actions.ShowDeliveredEnhancementsAsync(strictCall: false, token);
        await Actions.WaitForStateAsync<MainMenuState>(token);   // or the page begins anew when he has unpacked it
        using var page = LockStates();
        await Actions.WaitForEquipmentUpgradeAsync(token);   // the new cart is unpacked in full light
        await Actions.PauseForLookingAsync(0.6f, token);   // until the picture of the new cart has gone
        GameFeatures.Unlock(this, GameFeature.MenuLevelStartButton);
        Actions.ShowPhrase(Phrase(4), token: token);
        await Actions.HighlightAndWaitClickAsync("MenuPlayButton", token, dark: true, finger: true);
        await Actions.HighlightAndWaitClickAsync("LevelStartButton", token, dark: true, finger: true);
        Actions.CloseSpeech();
    }

    async Task TeachInLevelAsync(CancellationToken token)
    {
        GameFeatures.Lock(this, GameFeature.MenuLevelStartButton);
        using var page = LockStates();
        object[] tables = [.. Actions.GetPlacements<TableViewPlacement>()];
        await Actions.SpeakOfAsync(Phrase(5), tables, token);
        var (guest, _) = await Actions.WaitForWishBoundAsync<TableRequestWishStep>(token);
        await Actions.SpeakOfGuestAsync(Phrase(6), guest, tables, token);
        var (seated, _) = await Actions.WaitForWishBoundAsync<TableIdleWishStep>(token);
        await Actions.SpeakOfAsync(Phrase(7), Actions.AtTable(seated), token);
    }
}
