using System.Reflection;
using DevTools;
using Engine;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Benchmarks.Play;

/// <summary>
/// Looks into the last level of each restaurant, round after round, and tells what memory the game needs there and in the menu after it. No
/// later round should need more.
/// </summary>
static class Tour
{
    const int Guests = 40;   // seconds in which they come

    static int _rounds;

    /// <param name="switches">Further ones for the game: with "--headless" no window opens.</param>
    public static void Run(int rounds, string[] switches)
    {
        _rounds = rounds;
        Assembly.Load("restaurant").EntryPoint!.Invoke(null, [(string[])["--open", "tour", "--seed", "1", .. switches]]);
    }

    [DrawnAs("tour")]
    static void Show()
    {
        GameProgram.StartWithoutLessons();
        Travel().Forget();
    }

    static async Task Travel()
    {
        await WaitFor<MainMenuState>();
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        for (var round = 1; round <= _rounds; round++)
            for (var restaurant = 1; restaurant <= levels.GetLastRestaurant(); restaurant++)
            {
                var last = new LevelId(restaurant, levels.GetLevelsInRestaurant(restaurant));
                FastForward.To(last);
                CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(last));
                CoreHub.States.Switch<LevelState>(addToStack: true);
                await WaitFor<LevelState>();
                await Wait.Seconds(Guests);
                await TellAsync($"round {round}, in {last}");
                CoreHub.States.SwitchToMainMenu();
                await WaitFor<MainMenuState>();
                await Wait.Seconds(5);
                await TellAsync($"round {round}, in the menu");
            }
        App.Quit();
    }

    /// <summary>Pictures that are just being made take memory of their own.</summary>
    static async Task TellAsync(string moment)
    {
        await Wait.Until(static () => !SpriteLibrary.IsBusy);
        var objects = GC.GetTotalMemory(forceFullCollection: true) / (double)(1 << 20);
        Console.WriteLine($"{moment}: {objects:0.0} MB of objects, {Environment.WorkingSet >> 20} MB in all");
    }

    static async Task WaitFor<T>() where T : BaseState
    {
        await Wait.NextFrame();
        await Wait.Until(StatesManager.IsSettledIn<T>);
    }
}
