using System.Linq;
using DevTools.Gallery;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Tests;
using Game.Ui;
using SVCore;

namespace DevTools.Tests;

/// <summary>What comes by itself lies over something for which the player was just reaching.</summary>
public sealed class UnaskedWindowTests : StartedGameTest
{
    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    [Fact]
    public void A_window_that_comes_by_itself_hears_nobody_in_its_first_second()
    {
        var windows = WindowsPage.FindWindows().Where(static window => window is not RestaurantsPreviewState);   // which only the player opens
        ReturnToMenu();
        var places = FindPlaces();
        List<string> faults = [];
        foreach (var window in windows)
            foreach (var place in places)
            {
                WindowsPage.Prepare(window);
                var (coins, diamonds) = (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard));
                CoreHub.States.SwitchUnasked(() => CoreHub.States.Switch(window, addToStack: true));
                PlayUntil(() => CoreHub.States.Current == window, 0.02);
                Press(Key.Enter);
                Press(Key.Escape);
                GameLoop.Play(0.6);
                Tap(place, 1);
                if (CoreHub.States.Current != window)
                    faults.Add($"{window.Name} leads to {CoreHub.States.Current}");
                if ((coins, diamonds) != (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard)))
                    faults.Add($"{window.Name} has sold something");
                ReturnToMenu();
            }
        Assert.True(faults.Count == 0, string.Join("\n", faults.Distinct()));
    }

    /// <summary>
    /// Prices are no exception, and neither is what costs something only at times, such as the next treasure. Cards and rows would seem locked.
    /// </summary>
    [Fact]
    public void Buttons_of_a_window_that_comes_by_itself_are_dark_until_it_hears_and_all_else_is_bright_at_once()
    {
        var windows = WindowsPage.FindWindows().Where(static window => window is not RestaurantsPreviewState);
        ReturnToMenu();
        List<string> wrong = [];
        foreach (var window in windows)
        {
            WindowsPage.Prepare(window);
            CoreHub.States.SwitchUnasked(() => CoreHub.States.Switch(window, addToStack: true));
            PlayUntil(() => CoreHub.States.Current == window, 0.02);
            GameLoop.Play(0.9);
            wrong.AddRange(CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
                .Where(static button => button.IsInteractable && button.GetInParents<BaseUIContext>() is { InputEnabled: false })
                .Where(static button => (button.Transition != SelectableTransition.None) != (button.Get<CanvasGroup>() is { Tint.R: < 0.99f }))
                .Select(static button => button.SceneObject.Path));
            ReturnToMenu();
        }
        Assert.Equal([], wrong);
    }

    /// <summary>The golden prizes would be lost for good.</summary>
    [Theory]
    [InlineData(1280, 720, false)]
    [InlineData(1280, 720, true)]
    [InlineData(1024, 768, false)]
    [InlineData(1024, 768, true)]
    public void No_taps_on_the_menu_end_the_season_before_it_was_seen(int width, int height, bool isNothingLeft)
    {
        Screen.SetSize(width, height);
        WindowsPage.FindWindows();
        ReturnToMenu();
        foreach (var place in FindPlaces())
            foreach (var rhythm in (double[])[0.3, 0.5, 0.9, 1.3, 1.9])
            {
                OpenSeasonEnd(isNothingLeft);
                for (var second = 0.05; second < 3.9; second += rhythm)
                    Tap(place, rhythm);
                Assert.IsType<BattlepassCompleteState>(CoreHub.States.Current);
                ReturnToMenu();
            }
    }

    /// <summary>To what costs the golden prizes, keys go only by an arrow.</summary>
    [Theory]
    [InlineData(0.3)]
    [InlineData(0.9)]
    [InlineData(1.9)]
    public void Enter_pressed_on_and_on_does_not_end_the_season(double rhythm)
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        OpenSeasonEnd(isNothingLeft: false);
        for (var second = 0.0; second < 8; second += rhythm)
        {
            Press(Key.Enter);
            GameLoop.Play(rhythm - 0.1);
        }
        Assert.IsType<BattlepassCompleteState>(CoreHub.States.Current);
        Press(Key.Down);
        Press(Key.Enter);
        WaitFor<RewardState>();
    }

    [Fact]
    public void Escape_does_not_end_the_season_before_it_was_seen()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        OpenSeasonEnd(isNothingLeft: false);
        for (var second = 0.0; second < 3.8; second += 0.9)
        {
            Press(Key.Escape);
            GameLoop.Play(0.8);
        }
        Assert.IsType<BattlepassCompleteState>(CoreHub.States.Current);
        Press(Key.Escape);
        WaitFor<RewardState>();
    }

    [Fact]
    public void The_cross_of_a_window_that_has_come_by_itself_answers_as_soon_as_it_is_bright_and_so_does_Escape()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        OpenUnasked<SettingsState>();
        GameLoop.Play(0.4);
        var cross = PlaceOf(Window<UISettingsContext>().GetAllInChildren<Button>().Single(static button => button.Name == "Close"));
        Tap(cross, 0.65);
        Assert.IsType<SettingsState>(CoreHub.States.Current);
        Tap(cross, 0.5);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        OpenUnasked<SettingsState>();
        GameLoop.Play(1.1);
        Press(Key.Escape);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
    }

    /// <summary>YES stands where the price has been: whoever went on tapping there would have agreed unread.</summary>
    [Fact]
    public void Whoever_goes_on_buying_does_not_answer_whether_he_wants_notices()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        CoreHub.States.Open<EnhancementShopState>();
        WaitFor<EnhancementShopState>();
        GameLoop.Play(3);
        var price = PlaceOf(Window<UIEnhancementShopContext>().GetAllInChildren<Button>().Single(static button => button.Name == "Buy"));
        var above = price + new Vector2(0, 10);
        Tap(above, 0.7);
        Assert.IsType<CustomDialogState>(CoreHub.States.Current);
        Tap(above, 1);
        Assert.IsType<CustomDialogState>(CoreHub.States.Current);
        Tap(above, 1);
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);
    }

    /// <summary>Finds where the player would tap on PLAY, KITCHEN and SHOP.</summary>
    static Vector2[] FindPlaces()
    {
        var places = Window<UIMainMenuContext>().GetAllInChildren<Button>().Where(static button => button.Name is "Enhancements" or "Shop")
            .Append(Window<UIMainMenuPlayButtonContext>().GetInChildren<Button>()!).Select(PlaceOf).ToArray();
        Assert.Equal(3, places.Length);
        return places;
    }

    static void OpenSeasonEnd(bool isNothingLeft)
    {
        CoreHub.States.SetStateData<BattlepassCompleteState>(new BattlepassCompleteState.BattlepassCompleteData(isNothingLeft));
        OpenUnasked<BattlepassCompleteState>();
    }

    static void OpenUnasked<T>() where T : BaseState
    {
        CoreHub.States.SwitchUnasked(CoreHub.States.Open<T>);
        PlayUntil(static () => CoreHub.States.Current is T, 0.02);
    }
}
