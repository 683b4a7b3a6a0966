using System.Linq;
using DevTools.Gallery;
using Engine;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Tests;
using Game.Ui;
using SVCore;

namespace DevTools.Tests;

/// <summary>Prices stand where no button was that can lead to them, so that nobody pays by tapping twice at one place.</summary>
public sealed class PricePlaceTests : StartedGameTest
{
    const string Anywhere = "";          // to all windows that can open by themselves
    const string AskedFor = "Outfits";   // opens only when the player wants it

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

    static void ReturnToMenu()
    {
        CoreHub.GameScheduler.Clear();
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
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

    static bool IsInFront(Button button, Vector2 place)
    {
        List<PointerHit> hits = [];
        EventSystem.Current!.RaycastAll(new() { Position = place }, hits);
        return hits is [{ Object: { } first }, ..] && first.GetInParents<Button>() == button;
    }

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
