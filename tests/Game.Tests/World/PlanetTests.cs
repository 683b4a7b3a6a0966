using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.World;

/// <summary>The player looks at his restaurants on the planet.</summary>
public sealed class PlanetTests : StartedGameTest
{
    static UIRestaurantsPreviewContext Planet => Window<UIRestaurantsPreviewContext>();

    static ProgressModel Progress => CoreHub.Models.Get<ProgressModel>();

    static void OpenPlanet()
    {
        Window<UIMainMenuContext>().OpenRestaurantsPreview();
        WaitFor<RestaurantsPreviewState>();
        GameLoop.Play(3);
    }

    static void FinishTheFirst() => Progress.SetLevelCompleted(new(1, Window<JSONDatabasesContext>().LevelsJDB.GetLevelsInRestaurant(1)), true);

    /// <summary>How many restaurants are open on the planet, and how many in the strip above it.</summary>
    static (int, int) Open => (Planet.GetAllInChildren<RestaurantMiniature>().Count(static restaurant => !restaurant.IsLocked.Value),
        Planet.GetAllInChildren<RestaurantPreview>().Count(static restaurant => !restaurant.IsLocked.Value));

    [Fact]
    public void Planet_and_strip_show_the_same_locks()
    {
        OpenPlanet();
        Assert.Equal((1, 1), Open);
        FinishTheFirst();
        GameLoop.Play(0.1);
        Assert.Equal((2, 2), Open);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_won_the_very_last_level_has_won_all_of_its_restaurant()
    {
        var levels = Window<JSONDatabasesContext>().LevelsJDB;
        for (var restaurant = 1; restaurant <= levels.GetLastRestaurant(); restaurant++)
            Progress.SetLevelCompleted(new(restaurant, levels.GetLevelsInRestaurant(restaurant)), true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(Progress.Current.Value));
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        OpenPlanet();
        var all = levels.GetLevelsInRestaurant(levels.GetLastRestaurant());
        Assert.Contains($"{all}/{all}", Planet.GetAllInChildren<Text>().Select(static text => text.Content));
    }

    [Fact]
    public void He_looks_into_a_finished_restaurant_and_comes_back_to_his_own()
    {
        FinishTheFirst();
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(Progress.Current.Value));
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        for (var turn = 0; turn < 2; turn++)
        {
            OpenPlanet();
            Planet.SelectRestaurant(1);
            GameLoop.Play(2);
            Planet.ShowRestaurant();
            Planet.ShowRestaurant();   // impatient
            Planet.Back();
            GameLoop.Play(6);
            Assert.Equal(1, Window<RestaurantContext>().Number);
            Press(Key.Escape);
            GameLoop.Play(0.5);
            Press(Key.Escape);
            Press(Key.Escape);
            WaitFor<MainMenuState>();
            GameLoop.Play(3);   // news may open over the menu
            Assert.Equal((2, SessionState.Hold), (Window<RestaurantContext>().Number, Window<GameSessionContext>().State));
        }
        Assert.Empty(Errors);
    }
}
