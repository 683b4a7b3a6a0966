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
    public static TheoryData<double> AllRhythms => [.. Rhythms];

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
    public void A_price_is_paid_once_and_only_by_somebody_who_has_seen_it(Type window, string price)
    {
        WindowsPage.FindWindows();
        var state = CoreHub.States.Get(window)!;
        foreach (var rhythm in Rhythms)
        {
            Open(state);
            var place = Hand.PointOf(Buttons(price).First());
            ReturnToMenu();
            using (CoreHub.Input.Disable())
                Tap(place, rhythm);   // meant for something else
            Open(state, wait: false);
            var before = Have();
            TapOn(place, rhythm);
            Assert.True(before == Have() && CoreHub.States.Current == state, $"{state.Name}, {rhythm} s: {before} has become {Have()} in {CoreHub.States.Current}");
            GameLoop.Play(1.4);
            Tap(place, rhythm);
            // Prices in money lead to the store's question.
            Assert.True(before != Have() || CoreHub.States.Current != state, $"{state.Name}, {rhythm} s: who means it does not pay");
            var (coins, gems, lives) = Have();
            TapOn(place, rhythm);
            var now = Have();
            Assert.True(now.Coins >= coins && now.Gems >= gems && now.Lives >= lives, $"{state.Name}, {rhythm} s: paid again, {(coins, gems, lives)} has become {now}");
        }
        Assert.Empty(Errors);

        // For two seconds, in which nobody can have stopped and looked.
        static void TapOn(Vector2 place, double rhythm)
        {
            for (var until = Time.UnscaledNow + 1.95 - rhythm; Time.UnscaledNow < until;)
                Tap(place, rhythm);
        }
    }

    [Fact]
    public void Every_price_in_view_lights_up_stays_bright_and_is_reached_by_arrows()
    {
        List<string> faults = [];
        HashSet<string> windows = [];
        var states = WindowsPage.FindWindows();
        // The next treasure has to be paid for.
        foreach (var treasures in (TreasureModel[])[CoreHub.Models.Get<EndlessTreasureModel>(), CoreHub.Models.Get<EndlessTreasure_SnakeModel>()])
            treasures.SetCurrentTier(Enumerable.Range(0, 50).First(tier => !treasures.GetLot(tier).Price.IsFree));
        foreach (var state in states)
        {
            Open(state);
            Check();
            if (state is not BattlepassState)
                continue;
            Window<UIBattlepassContext>().ShowPremium();
            Check();
        }
        StartLevel(2, 10);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel(nameof(PriceTests), LevelEndReason.RunOutMainTime);
        WaitFor<SecondChanceState>();
        Check();
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        string[] shops = ["UIBattlepassNonCollectedComplete", "UIBattlepassPremium", "UICharacterOutfit", "UIEndlessTreasure", "UIEndlessTreasure_Snake", "UIEnhancementShop", "UIExtraBoosts",
            "UIExtraLives", "UIInAppShop", "UILevelSecondChance", "UINoAdsOffer", "UIPiggyBank"];
        Assert.Empty(shops.Except(windows));

        void Check()
        {
            GameLoop.Play(3);
            var prices = CoreHub.ContextManager.Root2D.GetAllInChildren<Costly>().FindAll(static price => price.IsActiveAndEnabled && IsInView(price));
            foreach (var price in prices)
                windows.Add(price.GetInParents<BaseUIContext>()!.Name);
            for (var i = 0; i < 10; i++)
            {
                faults.AddRange(prices.Where(static price => !price.IsReady).Select(static price => $"{price.SceneObject.Path} is dark"));
                GameLoop.Play(0.1);
            }
            if (prices.Count > 0)
                faults.AddRange(prices.Select(static price => price.SceneObject).Except(FindWays()).Select(static price => $"No arrow leads to {price.Path}"));
        }
    }

    /// <summary>Whether a hand could press a price now.</summary>
    static bool IsInView(Costly price)
    {
        List<PointerHit> hits = [];
        EventSystem.Current!.RaycastAll(new() { Position = Hand.PointOf(price) }, hits);
        return price.Get<Button>() is { IsInteractable: true } && hits is [{ IsSwallowed: false, Object: { } first }, ..] && first.Transform.IsBelow(price.Transform);
    }

    /// <summary>Finds all controls to which arrow keys lead.</summary>
    static List<SceneObject> FindWays()
    {
        Press(Key.Down);
        List<SceneObject> found = [EventSystem.Current!.Selected!];
        for (var i = 0; i < found.Count; i++)
            foreach (var direction in Enum.GetValues<MoveDirection>())
                if (found[i].Get<Selectable>()!.FindNext(direction)?.SceneObject is { } next && !found.Contains(next))
                    found.Add(next);
        return found;
    }

    [Fact]
    public void Who_taps_too_early_is_heard_at_the_next_tap()
    {
        WindowsPage.FindWindows();
        var state = CoreHub.States.Get<ExtraBoostsState>();
        Open(state);
        var place = Hand.PointOf(Buttons("Panel/Buy").Single());
        Open(state, wait: false);
        var coins = Have().Coins;
        GameLoop.Play(0.3);
        Tap(place, 0.6);
        Assert.Equal(coins, Have().Coins);
        Tap(place, 0.6);
        Assert.True(Have().Coins < coins);
    }

    [Fact]
    public void A_button_that_takes_something_without_the_mark_of_a_price_is_reported()
    {
        WindowsPage.FindWindows();
        Open(CoreHub.States.Get<ExtraBoostsState>());
        var button = Buttons("Panel/Buy").Single();
        var coins = Have().Coins;
        button.Get<Costly>()!.Enabled = false;
        Tap(Hand.PointOf(button), 0.6);
        Assert.True(Have().Coins < coins);
        Assert.Contains("needs the mark <Costly/>", Assert.Single(Errors));
    }

    /// <param name="begins">Seconds after the window has been asked for; before that the press is held over what was there.</param>
    [Theory]
    [InlineData(-0.3, 3)]
    [InlineData(0.05, 3)]
    [InlineData(0.4, 0.6)]
    public void A_press_that_begins_too_early_and_ends_in_time_pays_nothing(double begins, double seconds)
    {
        WindowsPage.FindWindows();
        var state = CoreHub.States.Get<ExtraBoostsState>();
        Open(state);
        var place = Hand.PointOf(Buttons("Panel/Buy").Single());
        ReturnToMenu();
        GameLoop.Play(1);
        var coins = Have().Coins;
        if (begins < 0)
            Hold(-begins);
        CoreHub.States.Switch(state, addToStack: true);
        if (begins >= 0)
        {
            GameLoop.Play(begins);
            Hold(0.1);
        }
        GameLoop.Play(seconds);
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = place });
        GameLoop.Play(0.5);
        Assert.Equal(coins, Have().Coins);

        void Hold(double seconds)
        {
            DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = place });
            GameLoop.Play(seconds);
        }
    }

    [Theory]
    [MemberData(nameof(AllRhythms))]
    public void Enter_pressed_on_through_a_prize_buys_nothing_again(double rhythm)
    {
        WindowsPage.FindWindows();
        Open(CoreHub.States.Get<InAppShopState>());
        var gems = Have().Gems;
        for (var i = 0; i < 20 && EventSystem.Current!.Selected?.Get<Costly>() is not { Enabled: true }; i++)
            Press(i % 2 == 0 ? Key.Down : Key.Left);
        Press(Key.Enter);
        var left = Have().Gems;
        Assert.True(left < gems);
        for (var pressed = 0.0; pressed < 12; pressed += rhythm)
        {
            Press(Key.Enter);   // takes a tenth of a second
            GameLoop.Play(rhythm - 0.1);
            Assert.True(Have().Gems >= left, $"{pressed:0.0} s after the purchase another one for {left - Have().Gems}");
        }
    }

    /// <summary>Each press is made once, and the next one needs what the last has brought about.</summary>
    [Fact]
    public void Who_knows_what_he_wants_is_heard_at_every_press()
    {
        const double pause = 0.7;
        FastForward.To(new(2, 10));
        Open(CoreHub.States.Get<EnhancementShopState>());
        TapButton("Ways/Buy");
        CloseQuestion();
        GameLoop.Play(pause);
        TapButton("Content/tab", 1);
        TapButton("Ways/Buy");
        TapButton("Content/tab", 2);
        TapButton("Ways/Buy");
        Assert.Equal(3, Window<EnhancementsContext>().ActiveEnhancements.Count(static upgrade =>
            Window<EnhancementsContext>().GetRemainingDeliveryTime(upgrade.Id) > 0));
        ReturnToMenu();
        var boosts = CoreHub.Models.Get<BoostsModel>();
        foreach (var boost in Enum.GetValues<BoostTypeEnum>())
            if (boost != BoostTypeEnum.Unknown)
                boosts.SetCount(boost, 0, GenericOperationSource.Unknown);
        TapButton("Play/Button");
        for (var i = 0; i < 2; i++)
        {
            TapButton("boost/Card", i);
            TapButton("UIExtraBoosts/Panel/Buy");
        }
        Assert.Equal(2, Enum.GetValues<BoostTypeEnum>().Count(boost => boost != BoostTypeEnum.Unknown && boosts.BoostCounts.GetCount(boost) > 0));
        TapButton("UILevelBriefing/Panel/Play");
        PlayUntil(static () => CoreHub.States.Current is LevelState, 0.1);
        Assert.Empty(Errors);

        static void TapButton(string path, int index = 0) => Tap(Hand.PointOf(CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
            .Where(button => button.SceneObject.Path.EndsWith("/" + path, StringComparison.Ordinal)).ElementAt(index)), pause);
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

    static IEnumerable<Button> Buttons(string path) => CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
        .Where(button => button.SceneObject.Path.EndsWith("/" + path, StringComparison.Ordinal) && button.Get<Costly>() is { IsActiveAndEnabled: true });
}
