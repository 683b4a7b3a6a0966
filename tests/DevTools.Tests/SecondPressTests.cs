using System.Linq;
using DevTools.Gallery;
using Engine;
using Game.Events;
using Game.Shop;
using Game.Tests;
using Game.Ui;
using SVCore;

namespace DevTools.Tests;

/// <summary>Who presses again where he has just pressed keeps what the first press has opened.</summary>
public sealed class SecondPressTests : StartedGameTest
{
    static readonly Vector2 _corner = new(12, 12);   // beside all windows

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(1680, 720)]
    public void What_a_button_of_the_menu_opens_stays_open_when_it_is_pressed_again(int width, int height)
    {
        Screen.SetSize(width, height);
        WindowsPage.FindWindows();
        ReturnToMenu();
        var places = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>()
            .Where(static button => button.IsInteractable && IsInFront(button, Hand.PointOf(button)))
            .Select(static button => (button.SceneObject.Path, Place: Hand.PointOf(button)))
            .ToArray();
        var opening = 0;
        List<string> faults = [];
        foreach (var (button, place) in places)
        {
            foreach (var rhythm in (double[])[0.6, 1.1])
            {
                Tap(place, rhythm);
                var opened = CoreHub.States.Current!;
                Tap(place, 1.5);
                if (opened is MainMenuState)
                    continue;
                opening++;
                if (CoreHub.States.Current != opened)
                    faults.Add($"{button}, pressed again after {rhythm} s, leads from {opened} to {CoreHub.States.Current}");
                ReturnToMenu();
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.InRange(opening, 20, 2 * places.Length);
        Assert.Empty(Errors);
    }

    /// <summary>In these windows keys begin at a button that leads back, for all others cost something, or on into a level.</summary>
    [Theory]
    [InlineData("Shop")]
    [InlineData("Outfit")]
    [InlineData("Restaurants")]
    [InlineData("EndlessTreasure_Snake")]
    [InlineData("League")]
    [InlineData("Race")]
    [InlineData("CollectableEvent")]
    [InlineData("PiggyBank")]
    public void Enter_pressed_again_stays_in_the_window_that_it_has_opened(string button)
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        Press(Key.Down);
        EventSystem.Current!.Select(Window<UIMainMenuContext>().GetAllInChildren<Button>().Single(one => one.SceneObject.Path.Contains(button)).SceneObject);
        Press(Key.Enter);
        GameLoop.Play(1.2);
        var opened = CoreHub.States.Current;
        Press(Key.Enter);
        GameLoop.Play(1);
        Assert.IsNotType<MainMenuState>(opened);
        Assert.Equal(opened, CoreHub.States.Current);
    }

    /// <summary>A chosen tab lies over the one that was pressed.</summary>
    [Fact]
    public void Keys_stay_at_the_tab_that_they_have_chosen()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        CoreHub.States.Open<CharacterOutfitState>();
        WaitFor<CharacterOutfitState>();
        GameLoop.Play(1);
        Press(Key.Down);
        EventSystem.Current!.Select(Window<UICharacterOutfitContext>().GetAllInChildren<Button>().First(static one => one.Name == "Tab").SceneObject);
        for (var i = 0; i < 3; i++)
        {
            Press(Key.Right);
            var tab = FindFocus();
            Press(Key.Enter);
            GameLoop.Play(0.6);
            Assert.InRange(Vector2.Distance(tab, FindFocus()), 0, 20);
        }

        static Vector2 FindFocus() => Hand.PointOf(EventSystem.Current!.Selected!.Get<Button>()!);
    }

    [Fact]
    public void Who_goes_to_a_cross_with_an_arrow_is_heard_there_at_once()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        Press(Key.Down);
        EventSystem.Current!.Select(Window<UIMainMenuContext>().GetAllInChildren<Button>().Single(static one => one.Name == "Shop").SceneObject);
        Press(Key.Enter);
        GameLoop.Play(0.5);
        Press(Key.Down);
        Press(Key.Up);
        Assert.Equal("Close", EventSystem.Current.Selected?.Name);
        Press(Key.Enter);
        WaitFor<MainMenuState>();
    }

    /// <summary>There the PLAY of the briefing begins, which would begin the level.</summary>
    [Theory]
    [InlineData(0.6)]
    [InlineData(0.9)]
    public void Who_presses_Play_twice_at_its_edge_still_sees_the_briefing(double rhythm)
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        var area = (RectTransform)Window<UIMainMenuPlayButtonContext>().GetInChildren<Button>()!.Transform;
        var corner = area.ToWorldPoint(new(area.Rect.XMax, area.Rect.Center.Y, 0));
        var edge = area.SceneObject.GetInParents<Canvas>()!.ViewCamera!.WorldToScreen(corner);
        Tap(new(edge.X - 2, edge.Y), rhythm);
        Tap(new(edge.X - 2, edge.Y), 2);
        Assert.IsType<BriefingState>(CoreHub.States.Current);
    }

    /// <summary>There the briefing has a button that opens the kitchen.</summary>
    [Fact]
    public void Who_presses_Play_of_the_league_twice_still_sees_the_briefing()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        CoreHub.States.Open<BattleEventState>();
        WaitFor<BattleEventState>();
        GameLoop.Play(1);
        var play = PlaceOf(Window<UIBattleEventContext>().GetAllInChildren<Button>().Single(static button => button.Name == "Play"));
        Tap(play, 0.7);
        Tap(play, 2);
        Assert.IsType<BriefingState>(CoreHub.States.Current);
    }

    [Fact]
    public void Later_or_elsewhere_a_tap_beside_a_window_closes_it()
    {
        var play = OpenBriefing();
        GameLoop.Play(1.5);
        Tap(play, 0.7);
        WaitFor<MainMenuState>();
        OpenBriefing();
        Tap(_corner, 0.7);
        WaitFor<MainMenuState>();
    }

    [Fact]
    public void Of_two_windows_the_lower_one_stays_when_the_cross_of_the_upper_one_is_pressed_again()
    {
        WindowsPage.FindWindows();
        ReturnToMenu();
        OpenBriefing();
        TapButton<UILevelBriefingContext>("Upgrades");
        WaitFor<EnhancementShopState>();
        var cross = PlaceOf(Window<UIEnhancementShopContext>().GetAllInChildren<Button>().Single(static button => button.Name == "Close"));
        Tap(cross, 0.8);
        Tap(cross, 0.8);
        WaitFor<BriefingState>();
    }

    [Fact]
    public void Who_taps_beside_two_windows_closes_one_after_the_other()
    {
        OpenBriefing();
        CoreHub.States.Open<SettingsState>();
        WaitFor<SettingsState>();
        Tap(_corner, 0.9);
        WaitFor<BriefingState>();
        GameLoop.Play(0.5);
        Tap(_corner, 0.9);
        WaitFor<MainMenuState>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_window_that_opens_by_itself_is_not_closed_by_a_tap_for_what_was_there_before(bool wasWindow)
    {
        if (wasWindow)
        {
            OpenBriefing();
            GameLoop.Play(0.5);
        }
        Tap(_corner, 0.3);
        WaitFor<MainMenuState>();
        CoreHub.States.SwitchUnasked(static () => CoreHub.States.Open<SettingsState>());
        WaitFor<SettingsState>();
        Tap(_corner, 0.7);
        Assert.IsType<SettingsState>(CoreHub.States.Current);
        GameLoop.Play(1);
        Tap(_corner, 0.7);
        WaitFor<MainMenuState>();
    }

    /// <summary>Where the mouse rests says nothing about what a key has opened.</summary>
    [Fact]
    public void A_window_that_was_opened_by_a_key_is_closed_by_the_first_tap_beside_it()
    {
        Tap(_corner, 1);
        Press(Key.Down);
        Press(Key.Enter);
        WaitFor<BriefingState>();
        GameLoop.Play(0.6);
        Tap(_corner, 0.7);
        WaitFor<MainMenuState>();
    }

    static Vector2 OpenBriefing()
    {
        var play = PlaceOf(Window<UIMainMenuPlayButtonContext>().GetInChildren<Button>()!);
        Tap(play, 0.8);
        WaitFor<BriefingState>();
        return play;
    }
}
