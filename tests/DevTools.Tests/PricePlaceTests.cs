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

/// <summary>
/// Prices stand where no button was that can lead to them, so that nobody pays by tapping twice at one place. Windows say what is taken,
/// what is given, and how long it takes.
/// </summary>
public sealed class PricePlaceTests : StartedGameTest
{
    const string Anywhere = "";          // to all windows that can open by themselves
    const string AskedFor = "Outfits";   // opens only when the player wants it
    const string Duration = "Delivery/Parts/Time";   // how long a delivery will take that nobody has ordered yet
    const int BoughtInWindow = 3;

    static readonly (int Width, int Height)[] _screens = [(1280, 720), (960, 720), (1680, 720)];

    /// <summary>Buttons, and the windows to which they can lead.</summary>
    static readonly (string Button, string Window)[] _ways =
    [
        ("MainMenu: Play/Button", Anywhere),
        ("LevelResult: Buttons/GoOn", Anywhere),
        ("MainMenu: Lives/Add", "ExtraLives"),
        ("Briefing: Panel/Play", "ExtraLives"),
        ("LevelResult: Buttons/Restart", "ExtraLives"),
        ("LevelResult: Panel/Upgrades", "EnhancementShop"),
        ("LevelResult: Buttons/Restart", "SecondChance"),   // somebody who loses often taps it before it comes
        ("MainMenu: Bottom/Enhancements", "EnhancementShop"),
        ("Briefing: Panel/Upgrades", "EnhancementShop"),
        ("Briefing: boost/Card", "ExtraBoosts"),
        ("Level: Boosts/boost", "ExtraBoosts"),
        ("MainMenu: Bottom/Shop", "Shop"),
        ("MainMenu: Bottom/Enhancements", "SeasonEnd"),   // comes by itself, and costs the golden prizes
        ("MainMenu: Bottom/Shop", "SeasonEnd"),
        ("MainMenu: Coins/Add", "Shop"),
        ("MainMenu: Diamonds/Add", "Shop"),
        ("Dialog: dialog-option/Primary", "Shop"),   // the store's question stands over the shop, and leads back there
        ("Dialog: dialog-option/Other", "Shop"),
        ("EnhancementShop: Ways/Buy", "Shop"),   // and so do all prices that the player cannot pay
        ("SecondChance: Panel/Buy", "Shop"),
        ("ExtraLives: Buttons/Buy", "Shop"),
        ("ExtraBoosts: Panel/Buy", "Shop"),
        ("Outfits: item/Buy", "Shop"),
        ("Shop: Body/NoAds", "Plans"),
        ("MainMenu: Bottom/Outfit", "Outfits"),
        ("MainMenu: EventsLeft/PiggyBank", "PiggyBank"),
        ("MainMenu: EventsLeft/Battlepass", "SeasonMenu"),
        ("MainMenu: EventsRight/EndlessTreasure", "EndlessTreasure"),
        ("MainMenu: EventsRight/EndlessTreasure_Snake", "EndlessTreasure_Snake"),
        ("Pause: Panel/Restart", "Dialog"),
        ("Pause: Panel/Exit", "Dialog"),
    ];

    /// <summary>Windows in which the player can buy something.</summary>
    static readonly string[] _shops =
        ["EndlessTreasure", "EndlessTreasure_Snake", "EnhancementShop", "ExtraBoosts", "ExtraLives", "Outfits", "PiggyBank", "SeasonEnd", "SecondChance", "Shop"];

    /// <summary>A button as it lies on one of the screens.</summary>
    readonly record struct Spot(string Window, string Button, bool IsPrice, int Screen, Rect Area)
    {
        public override string ToString() => $"{Window}: {Button}";
    }

    [Fact]
    public void No_price_touches_a_button_that_can_lead_to_it()
    {
        List<Spot> spots = [.. LookAtLevel()];
        var windows = WindowsPage.FindWindows();
        ReturnToMenu();
        spots.AddRange(Look());
        foreach (var window in windows)
        {
            Open(window);
            spots.AddRange(Look());
            ReturnToMenu();
        }
        Window<PurchaseContext>().LeadToShop(new(CurrencyTypeEnum.Soft, int.MaxValue));   // as somebody who cannot pay
        GameLoop.Play(1.5);
        spots.AddRange(Look());
        string[] found =
        [
            .. from way in _ways
               from button in spots.Where(spot => spot.ToString() == way.Button)
               from price in spots.Where(spot => spot.IsPrice && (spot.Window == way.Window || (way.Window == Anywhere && spot.Window != AskedFor)))
               where price.Screen == button.Screen && price.Area.Overlaps(button.Area)
               select $"{price} lies over {button} on {_screens[button.Screen]}",
        ];
        Assert.True(found.Length == 0, string.Join("\n", found.Distinct()));
        Assert.Empty(_ways.Select(static way => way.Button).Except(spots.Select(static spot => spot.ToString())));
    }

    [Theory]
    [InlineData(typeof(EndlessTreasureState))]
    [InlineData(typeof(EndlessTreasure_SnakeState))]
    public void The_next_treasure_has_its_price_where_nobody_has_just_collected(Type window)
    {
        WindowsPage.FindWindows();
        TreasureModel model = window == typeof(EndlessTreasureState)
            ? CoreHub.Models.Get<EndlessTreasureModel>()
            : CoreHub.Models.Get<EndlessTreasure_SnakeModel>();
        var tier = Enumerable.Range(0, 50).First(tier => model.GetLot(tier).Price.IsFree && !model.GetLot(tier + 1).Price.IsFree);
        var collect = LookAt(tier).Where(static spot => !spot.IsPrice && spot.Button == "Place/Buy").ToArray();
        var next = LookAt(tier + 1).Where(static spot => spot.IsPrice && spot.Button == "Place/Buy").ToArray();
        Assert.Equal(_screens.Length, collect.Length);
        Assert.Equal(_screens.Length, next.Length);
        Assert.DoesNotContain(collect.Zip(next), static pair => pair.First.Area.Overlaps(pair.Second.Area));

        List<Spot> LookAt(int tier)
        {
            ReturnToMenu();
            model.SetCurrentTier(tier);
            Open(CoreHub.States.Get(window)!);
            return Look();
        }
    }

    /// <summary>Somebody with a full purse buys in all windows. Each button has the coin and the number that are taken.</summary>
    [Fact]
    public void A_button_says_what_it_takes()
    {
        HashSet<string> shops = [];
        List<string> wrong = [];
        Button? pressed = null;
        var purse = CoreHub.Models.Get<CurrencyModel>();
        CurrencyModel.Spending += Compare;
        var windows = WindowsPage.FindWindows();
        foreach (var model in (TreasureModel[])[CoreHub.Models.Get<EndlessTreasureModel>(), CoreHub.Models.Get<EndlessTreasure_SnakeModel>()])
            model.SetCurrentTier(Enumerable.Range(0, 50).First(tier => model.GetLot(tier).Price is { IsFree: false, Kind: PriceKind.Currency }));
        foreach (var window in windows)
            for (var i = 0; i < BoughtInWindow; i++)
            {
                ReturnToMenu();
                Open(window);
                Buy(i);
            }
        StartLevel(2, 10);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel(nameof(PricePlaceTests), LevelEndReason.RunOutMainTime);
        WaitFor<SecondChanceState>();
        Buy(0);
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
        shops.SymmetricExceptWith(_shops);
        Assert.True(shops.Count == 0, $"{nameof(_shops)} has to name all windows that sell something, and only these: {string.Join(", ", shops)}");

        // What Close and Collect cost, such as a second chance, is not taken from the purse.
        void Buy(int index)
        {
            purse.SetBalance(CurrencyTypeEnum.Soft, 9999, GenericOperationSource.Unknown);
            purse.SetBalance(CurrencyTypeEnum.Hard, 9999, GenericOperationSource.Unknown);
            purse.SetBalance(CurrencyTypeEnum.SecondChanceTicket, 0, GenericOperationSource.Unknown);   // which would pay in place of coins
            GameLoop.Play(1.5);   // until prices answer
            var buttons = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
                .Where(static button => button.Name is not ("Close" or "Collect") && button.IsInteractable && IsPrice(button) && IsInFront(button, AreaOf(button).Center))
                .ToArray();
            if (buttons.Length == 0)
                return;
            pressed = buttons[index % buttons.Length];
            Tap(AreaOf(pressed).Center, 0.3);
        }

        void Compare(CurrencyAmount price)
        {
            var window = CoreHub.States.Current!.Name;
            shops.Add(window);
            var number = string.Concat(Seen<Text>().SelectMany(static text => text.Content).Where(char.IsDigit));
            var hasCoin = Seen<Image>().Any(image => image.Sprite?.Name == purse.GetIcon(price.Currency)?.Name);
            if (number != $"{price.Amount}" || !hasCoin)
                wrong.Add($"{window}: {Describe(pressed!)} says {number} {(hasCoin ? "" : "without the right coin ")}and takes {price.Amount} {price.Currency}");
        }

        IEnumerable<T> Seen<T>() where T : Behaviour => pressed!.GetAllInChildren<T>().Where(static part => part.IsActiveAndEnabled);
    }

    [Fact]
    public void Every_clock_goes_on()
    {
        HashSet<string> clocks = [];
        List<string> standing = [];
        foreach (var window in WindowsPage.FindWindows().Prepend(null))
        {
            ReturnToMenu();
            if (window != null)
                Open(window);
            GameLoop.Play(0.5);
            var before = Read();
            GameLoop.Play(2);
            var after = Read();
            clocks.UnionWith(before.Keys);
            standing.AddRange(before.Keys.Where(clock => clock != Duration && after.GetValueOrDefault(clock) == before[clock]).Select(clock => $"{clock}: {before[clock]}"));
        }
        Assert.True(standing.Count == 0, string.Join("\n", standing.Distinct()));
        Assert.Contains("Lives/Timer/Text", clocks);

        static Dictionary<string, string> Read() => CoreHub.ContextManager.Root2D.GetAllInChildren<Text>()
            .Where(static text => text.IsActiveAndEnabled && IsClock(text.Content))
            .GroupBy(static text => string.Join('/', text.SceneObject.Path.Split('/')[^3..]))
            .ToDictionary(static group => group.Key, static group => group.First().Content);
    }

    /// <summary>Whether a text looks like "04:59" or "--:--".</summary>
    static bool IsClock(string text) => text.Length > 4 && text[^3] == ':' && text.All(static sign => char.IsDigit(sign) || sign is ':' or '-');

    /// <summary>What the shop sells and what the like hunt brings can be counted there.</summary>
    [Fact]
    public void Each_prize_stands_with_its_number()
    {
        WindowsPage.FindWindows();
        Look<InAppShopState>(CoreHub.ContextManager.Get<DatabasesContext>().TradesDB.Offers.Items.Select(static lot => lot.Rewards));
        Look<CollectableEventState>(CoreHub.Models.Get<CollectableEventsModel>().Season.Value.Config!.Tiers
            .Select(static tier => tier.Rewards).Where(static rewards => rewards.Count == 1));   // a box hides several

        static void Look<T>(IEnumerable<IReadOnlyList<RewardAmount>> prizes) where T : BaseState
        {
            ReturnToMenu();
            Open(CoreHub.States.Get<T>());
            var seen = CoreHub.ContextManager.Root2D.GetAllInChildren<Text>().Where(static text => text.IsActiveAndEnabled).Select(static text => text.Content).ToList();
            var missing = prizes.SelectMany(static rewards => rewards).Where(reward => !seen.Remove(reward.AmountText));
            Assert.Equal("", string.Join(' ', missing.Select(static reward => $"{reward.Reward!.Alias}:{reward.AmountText}")));
        }
    }

    /// <summary>Finds the buttons of a level: while it is played, in its pause, after it is lost and after it is won.</summary>
    static List<Spot> LookAtLevel()
    {
        StartLevel(2, 10);
        WaitForPlay();
        var spots = Look();
        Press(Key.Escape);
        WaitFor<PauseState>();
        spots.AddRange(Look());
        Window<UIPauseContext>().Restart();
        WaitFor<CustomDialogState>();
        spots.AddRange(Look());
        Press(Key.Escape);
        WaitFor<PauseState>();
        Press(Key.Escape);
        WaitFor<LevelState>();
        Window<GameSessionContext>().FinishLevel(nameof(PricePlaceTests), LevelEndReason.RunOutMainTime);
        WaitFor<SecondChanceState>();
        spots.AddRange(Look());
        Window<UILevelSecondChanceContext>().Close();
        WaitFor<LevelResultState>();
        spots.AddRange(Look());
        StartLevel(2, 10);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel(nameof(PricePlaceTests), LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        spots.AddRange(Look());
        return spots;
    }

    static void Open(BaseState window)
    {
        WindowsPage.Prepare(window);
        if (window is CustomDialogState)
            CoreHub.States.SetStateData<CustomDialogState>(new CustomDialogState.DialogData("Take it?", [new(true, "Yes", true, null), new(false, "No", true, null)], place: CustomDialogState.Place.Low));
        CoreHub.States.Switch(window, addToStack: true);
        GameLoop.Play(1);
    }

    /// <summary>Finds the buttons that a finger could meet now, on all screens.</summary>
    static List<Spot> Look()
    {
        List<Spot> spots = [];
        GameLoop.Play(0.5);
        for (var screen = 0; screen < _screens.Length; screen++)
        {
            Screen.SetSize(_screens[screen].Width, _screens[screen].Height);
            GameLoop.Play(0.1);
            foreach (var button in CoreHub.ContextManager.Root2D.GetAllInChildren<Button>())
                if (button.IsInteractable && AreaOf(button) is var area && IsInFront(button, area.Center))
                    spots.Add(new(CoreHub.States.Current!.Name, Describe(button), IsPrice(button), screen, area));
        }
        Screen.SetSize(_screens[0].Width, _screens[0].Height);
        return spots;
    }

    /// <summary>Whether a button takes more than time, which is all that a level takes.</summary>
    static bool IsPrice(Button button) => button.Get<Costly>() is { IsActiveAndEnabled: true } && button.Name != "Play";

    static string Describe(Button button) => string.Join('/', button.SceneObject.Path.Split('/')[^2..]);

    /// <summary>Where a button lies on the screen, in pixels, without what a list cuts off.</summary>
    static Rect AreaOf(Button button)
    {
        var area = OnScreen(button);
        if (button.GetInParents<RectMask>() is not { } mask)
            return area;
        var seen = OnScreen(mask);
        return Rect.FromCorners(Vector2.Max(area.Min, seen.Min), Vector2.Min(area.Max, seen.Max));
    }

    static Rect OnScreen(Component part)
    {
        var (area, camera) = ((RectTransform)part.Transform, part.GetInParents<Canvas>()!.ViewCamera!);
        var low = camera.WorldToScreen(area.ToWorldPoint(new(area.Rect.Min, 0)));
        var high = camera.WorldToScreen(area.ToWorldPoint(new(area.Rect.Max, 0)));
        return Rect.FromCorners(new(low.X, low.Y), new(high.X, high.Y));
    }
}
