using System.Linq;
using Engine;
using Game.Level;
using Game.Models;
using Game.Startup;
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

    static string Say(bool[] locks) => string.Concat(locks.Select(static isLocked => isLocked ? 'x' : 'o'));

    static string LocksOnPlanet => Say([.. Planet.GetAllInChildren<RestaurantMiniature>().Select(static restaurant => restaurant.IsLocked.Value)]);

    static string LocksInStrip => Say([.. Planet.GetAllInChildren<RestaurantPreview>().Select(static restaurant => restaurant.IsLocked.Value)]);

    [Fact]
    public void Planet_and_strip_show_the_same_locks()
    {
        OpenPlanet();
        Assert.Equal((1, 1), (LocksOnPlanet.Count(static c => c == 'o'), LocksInStrip.Count(static c => c == 'o')));
        Progress.SetLevelCompleted(new(1, CoreHub.ContextManager.Get<Game.Config.JSONDatabasesContext>().LevelsJDB.GetLevelsInRestaurant(1)), true);
        GameLoop.Play(0.1);
        Assert.Equal((2, 2), (LocksOnPlanet.Count(static c => c == 'o'), LocksInStrip.Count(static c => c == 'o')));
        Assert.Empty(Errors);
    }

    [Fact]
    public void He_looks_into_a_finished_restaurant_and_comes_back_to_his_own()
    {
        Progress.SetLevelCompleted(new(1, CoreHub.ContextManager.Get<Game.Config.JSONDatabasesContext>().LevelsJDB.GetLevelsInRestaurant(1)), true);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(Progress.Current.Value));
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        for (var turn = 0; turn < 3; turn++)
        {
            OpenPlanet();
            Planet.SelectRestaurant(1);
            GameLoop.Play(2);
            Planet.ShowRestaurant();
            Planet.ShowRestaurant();
            Planet.Back();
            GameLoop.Play(6);
            Assert.Equal(1, Window<RestaurantContext>().Number);
            Press(Key.Escape);
            GameLoop.Play(0.5);
            Press(Key.Escape);
            Press(Key.Escape);
            WaitFor<MainMenuState>();
            GameLoop.Play(1);
            Assert.Equal((2, SessionState.Hold), (Window<RestaurantContext>().Number, Window<GameSessionContext>().State));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Tells_progress_anew()
    {
        for (var level = 1; level < 4; level++)
        {
            OpenPlanet();
            Assert.Contains(Planet.GetAllInChildren<Text>(), t => t.Content.StartsWith($"{level - 1}/"));
            Planet.Back();
            WaitFor<MainMenuState>();
            Progress.SetLevelCompleted(new(1, level), true);
        }
        Assert.Empty(Errors);
    }
}
