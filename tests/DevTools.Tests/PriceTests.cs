using System.Linq;
using DevTools.Gallery;
using Engine;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Tests;
using Game.Ui;
using SVCore;

namespace DevTools.Tests;

/// <summary>Somebody who taps on in his own rhythm while a price comes does not pay it, and who means it pays once.</summary>
public sealed class PriceTests : StartedGameTest
{
    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    [Theory]
    [InlineData(typeof(EnhancementShopState), "Ways/Buy")]
    [InlineData(typeof(ExtraLivesState), "Buttons/Buy")]
    [InlineData(typeof(ExtraBoostsState), "Panel/Buy")]
    [InlineData(typeof(InAppShopState), "Price/Buy")]
    [InlineData(typeof(CharacterOutfitState), "item/Buy")]
    [InlineData(typeof(PiggyBankState), "Buy/Ready")]
    [InlineData(typeof(NoAdsOfferState), "VeryQuiet/Choose")]
    [InlineData(typeof(BriefingState), "Panel/Play")]
    public void A_price_is_paid_once_and_only_by_somebody_who_has_seen_it(Type window, string price)
    {
        WindowsPage.FindWindows();
        var state = CoreHub.States.Get(window)!;
        foreach (var rhythm in Rhythms)
        {
            foreach (var isByKey in (bool[])[false, true])
            {
                var who = $"{state.Name}, {rhythm} s{(isByKey ? ", with Enter" : "")}";
                Open(state);
                var place = Hand.PointOf(Buttons(price).First());
                ReturnToMenu();
                using (CoreHub.Input.Disable())
                    Press(place, isByKey: false, rhythm);   // meant for something else
                Open(state, wait: false);
                var before = Have();
                // Whoever has gone there with arrow keys, or wants to play, need not pause: it counts as soon as it is lit.
                var until = Time.UnscaledNow + (isByKey || (state is BriefingState && rhythm >= 0.6) ? 0.95 : 2.8);
                while (Time.UnscaledNow < until)
                {
                    if (isByKey)
                        GoTo(price);
                    Press(place, isByKey, rhythm);
                }
                Assert.True(before == Have() && CoreHub.States.Current == state, $"{who}: {before} has become {Have()} in {CoreHub.States.Current}");
                if (isByKey)
                    GoTo(price);
                GameLoop.Play(1.5);
                Press(place, isByKey, rhythm);
                // Prices in money lead to the store's question, and a level that begins leads into it.
                Assert.True(before != Have() || CoreHub.States.Current != state, $"{who}: who means it does not pay");
                var (coins, gems, lives) = Have();
                for (var i = 0; i < 5; i++)
                    Press(place, isByKey, rhythm);
                var now = Have();
                Assert.True(now.Coins >= coins && now.Gems >= gems && now.Lives >= lives, $"{who}: paid again, {(coins, gems, lives)} has become {now}");
            }
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_goes_to_a_price_with_arrow_keys_is_heard_there_at_once()
    {
        WindowsPage.FindWindows();
        Open(CoreHub.States.Get<ExtraBoostsState>());
        var coins = Have().Coins;
        for (var i = 0; i < 5 && EventSystem.Current!.Selected?.Get<Costly>() == null; i++)
            Tap(Key.Down);
        Tap(Key.Enter);
        Assert.True(Have().Coins < coins);

        static void Tap(Key key)
        {
            Hand.Press(key);
            GameLoop.Play(0.3);
        }
    }

    [Fact]
    public void Who_taps_again_to_be_sure_that_he_has_bought_does_not_hurry_the_delivery()
    {
        WindowsPage.FindWindows();
        Open(CoreHub.States.Get<EnhancementShopState>());
        var place = Hand.PointOf(Buttons("Ways/Buy").Single());
        Tap(place, 0.2);
        DeliverIn(300);
        var coins = Have().Coins;
        CloseQuestion();
        Tap(place, 1.7);
        Tap(place, 1.7);
        Tap(place, 2.6);
        Assert.Equal(coins, Have().Coins);
        Tap(Hand.PointOf(Buttons("Parts/Skip").Single()), 0.3);
        Assert.True(Have().Coins < coins);
    }

    [Fact]
    public void A_delivery_that_has_just_become_free_is_hurried_by_the_first_tap()
    {
        WindowsPage.FindWindows();
        Open(CoreHub.States.Get<EnhancementShopState>());
        DeliverIn(300);
        GameLoop.Play(2);
        var place = Hand.PointOf(Buttons("Parts/Skip").Single());
        DeliverIn(50);
        GameLoop.Play(0.1);
        Tap(place, 0.3);
        var deliveries = Window<EnhancementsContext>();
        Assert.Contains(deliveries.ActiveEnhancements, upgrade => deliveries.GetRemainingDeliveryTime(upgrade.Id) == 0);
    }

    /// <summary>Answers whether the game may ring when the order is here.</summary>
    static void CloseQuestion()
    {
        WaitFor<CustomDialogState>();
        Press(Key.Escape);
        WaitFor<EnhancementShopState>();
    }

    static void DeliverIn(int seconds)
    {
        foreach (var upgrade in Window<EnhancementsContext>().ActiveEnhancements)
            Window<StorageContext>().Get<EquipmentData>().SetEnhancementState(upgrade.Id, EnhancementUpgradeState.Default.StartDelivery(seconds));
    }

    static (int Coins, int Gems, int Lives) Have() =>
        (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard), Player.Lives.Value);

    static void Open(BaseState state, bool wait = true)
    {
        ReturnToMenu();
        Purse.SetBalance(CurrencyTypeEnum.Soft, 5000, GenericOperationSource.Unknown);
        Purse.SetBalance(CurrencyTypeEnum.Hard, 5000, GenericOperationSource.Unknown);
        Player.RefillLives(GenericOperationSource.Unknown);
        Player.AddLives(-2, GenericOperationSource.Unknown);
        CoreHub.Models.Get<PiggyBankModel>().SetStored(640);
        Window<StorageContext>().Get<OutfitSaveData>().WaiterOwned.Clear();
        foreach (var upgrade in Window<EnhancementsContext>().ActiveEnhancements)
            Window<StorageContext>().Get<EquipmentData>().SetEnhancementState(upgrade.Id, EnhancementUpgradeState.Default);
        WindowsPage.Prepare(state);
        CoreHub.States.Switch(state, addToStack: true);
        if (wait)
            GameLoop.Play(2);
    }

    static void ReturnToMenu()
    {
        CoreHub.GameScheduler.Clear();
        CoreHub.States.ClearStack();
        CoreHub.States.SwitchToMainMenu(addToStack: true);
        WaitFor<MainMenuState>();
    }

    static IEnumerable<Button> Buttons(string path) => CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
        .Where(button => button.SceneObject.Path.EndsWith("/" + path, StringComparison.Ordinal) && button.Get<Costly>() is { IsActiveAndEnabled: true });

    /// <summary>Leads the keys to a price, as arrow keys would, if it is there by now.</summary>
    static void GoTo(string price)
    {
        if (Buttons(price).FirstOrDefault() is { } button)
            EventSystem.Current!.Select(button.SceneObject);
    }

    static void Press(Vector2 place, bool isByKey, double rhythm)
    {
        if (!isByKey)
        {
            Tap(place, rhythm);
            return;
        }
        Press(Key.Enter);   // takes a tenth of a second
        GameLoop.Play(rhythm - 0.1);
    }
}
